export interface CartFood {
  name: string
  /** Yuan */
  price: number | string
  /** Missing or 0: not in the cart */
  count?: number
}
