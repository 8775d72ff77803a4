import { cbc } from '@noble/ciphers/aes.js'
import { managedNonce } from '@noble/ciphers/utils.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { settings } from '@/settings'

const toUtf8 = (text: string) => new TextEncoder().encode(text)
const utf8 = new TextDecoder('utf-8', { fatal: true, ignoreBOM: true })

function fromBase64(text: string): Uint8Array {
  const characters = atob(text)
  const bytes = new Uint8Array(characters.length)
  for (let i = 0; i < bytes.length; i++) bytes[i] = characters.charCodeAt(i)
  return bytes
}

function toBase64(bytes: Uint8Array): string {
  let characters = ''
  for (const byte of bytes) characters += String.fromCharCode(byte)
  return btoa(characters)
}

// The back end uses the key as initialisation vector too. One cipher serves all titles, as it only deciphers.
const titleKey = toUtf8(settings.titleKey)
const titleCipher = cbc(titleKey, titleKey)

/** The readable title. One that doesn't decipher comes back unchanged, so that it never breaks off a whole list. */
export function decryptTitle(text: string): string {
  try {
    return utf8.decode(titleCipher.decrypt(fromBase64(text)))
  } catch {
    return text
  }
}

const withVector = managedNonce(cbc)

/** Enciphers phone numbers for the back end: Base64 of a fresh initialisation vector and the cipher text. */
export class aesCipher {
  private readonly key: Uint8Array

  constructor(passPhrase: string) {
    this.key = sha256(toUtf8(passPhrase))
  }

  encrypt(text: string): string {
    return toBase64(withVector(this.key).encrypt(toUtf8(text)))
  }

  /** Fails for a text that was not enciphered under this pass phrase. */
  decrypt(text: string): string {
    return utf8.decode(withVector(this.key).decrypt(fromBase64(text)))
  }
}
