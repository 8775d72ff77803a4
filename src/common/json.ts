/** Fields that come as a value or as its JSON text. `empty` stands for nothing, and for a text that can't be read. */
export function parseJson<T>(value: unknown, empty: T): T {
  try {
    return ((typeof value === 'string' ? JSON.parse(value || 'null') : value) ?? empty) as T
  } catch {
    return empty
  }
}

/** The same for a list. Whatever else is found counts as an empty one. */
export function parseList<Item>(value: unknown): Item[] {
  const list = parseJson<Item[]>(value, [])
  return Array.isArray(list) ? list : []
}

/** The parts of a whole: a single one may come without a list around it. */
export function parseParts<Part>(value: unknown): Part[] {
  const parts = parseJson<Part | Part[]>(value, [])
  return Array.isArray(parts) ? parts : [parts]
}
