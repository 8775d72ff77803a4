/**
 * The texts behind the key-value storage. A large value that changes often is also held as it is: it is parsed once,
 * and its text is made only when somebody needs it.
 */
export class StoredTexts extends Map<string, string> {
  readonly #values = new Map<string, unknown>()
  /** Keys whose value has changed since its text was made */
  readonly #outdated = new Set<string>()

  override get(key: string): string | undefined {
    if (this.#outdated.delete(key)) super.set(key, JSON.stringify(this.#values.get(key)))
    return super.get(key)
  }

  override set(key: string, text: string): this {
    this.#forget(key)
    return super.set(key, text)
  }

  override delete(key: string): boolean {
    this.#forget(key)
    return super.delete(key)
  }

  override clear(): void {
    this.#values.clear()
    this.#outdated.clear()
    super.clear()
  }

  value(key: string): unknown {
    if (!this.has(key)) return undefined
    if (!this.#values.has(key)) this.#values.set(key, JSON.parse(super.get(key) ?? ''))
    return this.#values.get(key)
  }

  keep(key: string, value: unknown): void {
    this.#values.set(key, value)
    this.#outdated.add(key)
    if (!this.has(key)) super.set(key, '')
  }

  #forget(key: string): void {
    this.#values.delete(key)
    this.#outdated.delete(key)
  }
}
