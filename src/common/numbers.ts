/**
 * The reply with these fields as numbers, wherever in it they stand: some back ends write them as texts, and "0" would pass
 * for a yes. `withNumbers($http.get(path), 'status', 'isApply')`
 */
export async function withNumbers<Reply>(call: Promise<Reply>, ...fields: string[]): Promise<Reply> {
  const read = (value: unknown): unknown => {
    if (Array.isArray(value)) return value.map(read)
    if (!(value instanceof Object)) return value
    const entries = Object.entries(value).map(([field, part]) => {
      const isNumber = typeof part === 'string' && part !== '' && fields.includes(field)
      return [field, isNumber ? Number(part) : read(part)]
    })
    return Object.fromEntries(entries)
  }
  return read(await call) as Reply
}
