import type { TrainingClassRecord } from '@/components/training-class/trainingClass'

/** A class as the back end has it. */
export interface ClassRecord extends TrainingClassRecord {
  school: { id: number; name: string; logo?: string; province?: string; address_detail?: string } | null
  /** 99: the learner buys single certificates */
  train_type?: number | string
  /** Their names and prices, as JSON text */
  description?: string | null
  /** What to know before signing up, and the rules on leaving and on changing the date */
  alert?: string | null
  particulars?: string | null
  /** JSON text, see `classParts` */
  data?: string | null
}

export interface Certificate {
  name: string
  /** Yuan */
  price: number | string
}

/** Who takes part, in the order in which orders carry it. */
export interface Learner {
  name: string
  phone: string
  card_no: string
  remark: string
}

/** A re-examination that can be ordered. */
export interface Product {
  id: number
  name: string
  price: string
}

export interface TrainingOrder {
  id: number
  cartorderNo: string
  create_time: string
  /** Yuan: what this order has paid */
  price: string | number
  /** The same in fen */
  total_fee: number
  /** -1 applied, counted as paid; 1 paid; 3 refunded */
  order_status: number
  /** Yuan still due on this sign-up */
  left_pay_amount: string | number
  particulars: string | null
  commodity_business_info: {
    id: number
    name: string
    price: string | number
    price_vip: string | number
    school_name: string
    end_time: string
  }
}

export interface School {
  id: number
  name: string
  logo: string
  /** Classes that one can sign up for */
  classCount?: number
  addressDetail: string
  imgData?: string
  introduction?: string
}

export interface InvoiceApplication {
  title: string
  tax_no: string
  bank: string
  account: string
  address: string
  tel: string
  email: string
  remark: string
}

export interface RefundRequest {
  name: string
  phone: string
  card_no: string
}
