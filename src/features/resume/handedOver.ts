import { getStorage } from '@/platform/storage'

/** The sea-service record that the opener of its form has left in storage; nothing where it is another one. */
export function handedOver<Record extends { id?: number }>(id?: string): Record | undefined {
  const record = getStorage<Record | ''>('addFleets')
  return id && record && String(record.id) === id ? record : undefined
}
