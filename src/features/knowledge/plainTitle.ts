import { decryptTitle } from '@/common/ciphers'

/** A title as one reads it, whether it came enciphered or not. */
export const plainTitle = (title: string | null | undefined): string => decryptTitle(title ?? '')
