import { accepted } from '@/common/ajax'
import { readForForm } from '@/common/known'
import { getStorage } from '@/platform/storage'
import { getSeaService } from './api'
import { openQualification, qualificationRoute } from './routes'
import type { Qualification } from './types'

/** The sea-service record that the opener of its form has left in storage; nothing where it is another one. */
export function handedOver<Record extends { id?: number }>(id?: string): Record | undefined {
  const record = getStorage<Record | ''>('addFleets')
  return id && record && String(record.id) === id ? record : undefined
}

/** Opens the form that changes a record, which it sends whole, with the record as it is by now. */
export async function changeQualification(record: Qualification, resumeId?: number | string): Promise<void> {
  const reply = await readForForm(qualificationRoute, async () => accepted(await getSeaService()))
  if (reply) openQualification(reply.data?.find(({ id }) => id === record.id) ?? record, resumeId)
}
