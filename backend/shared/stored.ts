/** What the back end remembers for as long as it runs. */

const memory = globalThis as { sampleBackend?: Map<string, unknown> }
memory.sampleBackend ??= new Map()

/**
 * Data by its name, made at the first start: `const orders = stored('orders', () => new Map<string, Order>())`.
 * In development every change of a back-end file loads all of them anew, and what stands in a plain variable is gone.
 */
export function stored<Data extends object>(name: string, make: () => Data): Data {
  const data = (memory.sampleBackend?.get(name) as Data | undefined) ?? make()
  memory.sampleBackend?.set(name, data)
  return data
}
