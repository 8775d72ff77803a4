/** A certificate that the service applies for. */
export interface CertificateProduct {
  id: number | string
  name: string
  description?: string
  /** Yuan, shown as it comes */
  price: number | string
  /** How many have been served */
  saleCount?: number
}

export interface CertificateDetail {
  price: number
  saleCount?: number
  /** JSON text of the notes on the service */
  data?: string
}
