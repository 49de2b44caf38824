/**
 * Enciphers short texts the way OpenSSL does (`openssl enc -aes-256-cbc -md md5 -a`): salted AES-256-CBC, the key
 * drawn from a pass phrase by MD5. The browser's own cryptography is asynchronous and knows no MD5.
 */
import { cbc } from '@noble/ciphers/aes.js'
import { concatBytes, randomBytes, utf8ToBytes } from '@noble/ciphers/utils.js'
import { md5 } from '@noble/hashes/legacy.js'

const header = utf8ToBytes('Salted__')
const saltLength = 8

function cipher(phrase: string, salt: Uint8Array) {
  const secret = concatBytes(utf8ToBytes(phrase), salt)
  const first = md5(secret)
  const second = md5(concatBytes(first, secret))
  return cbc(concatBytes(first, second), md5(concatBytes(second, secret)))
}

/** Every call draws a new salt, so the same text never looks the same twice. */
export function encrypt(text: string, phrase: string): string {
  if (!phrase)
    throw new Error('加密未传入密匙!')
  const salt = randomBytes(saltLength)
  const bytes = concatBytes(header, salt, cipher(phrase, salt).encrypt(utf8ToBytes(text)))
  return btoa(String.fromCharCode(...bytes))
}

/** The plain text, or an empty one when the text is damaged or was enciphered under another phrase. */
export function decrypt(text: string, phrase: string): string {
  if (!phrase)
    throw new Error('解密未传入密匙!')
  try {
    const bytes = Uint8Array.from(atob(text), char => char.charCodeAt(0))
    const salted = bytes.subarray(header.length)
    const plain = cipher(phrase, salted.subarray(0, saltLength)).decrypt(salted.subarray(saltLength))
    return new TextDecoder('utf-8', { fatal: true }).decode(plain)
  }
  catch {
    return ''
  }
}
