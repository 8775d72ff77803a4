/** Fields that come as a value or as its JSON text. `empty` stands for nothing, and for a text that can't be read. */
export function parseJson<T>(value: unknown, empty: T): T {
  try {
    return ((typeof value === 'string' ? JSON.parse(value || 'null') : value) ?? empty) as T
  } catch {
    return empty
  }
}
