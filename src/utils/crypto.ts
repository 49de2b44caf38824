/**
 * Encrypts short texts with a passphrase, in the format of `openssl enc -aes-256-cbc -md md5 -a`. The browser's Web
 * Crypto API isn't used, because it is asynchronous and doesn't support MD5.
 */
import { cbc } from '@noble/ciphers/aes.js'
import { concatBytes, randomBytes, utf8ToBytes } from '@noble/ciphers/utils.js'
import { md5 } from '@noble/hashes/legacy.js'

const header = utf8ToBytes('Salted__')
const saltLength = 8

function createCipher(passphrase: string, salt: Uint8Array) {
  const secret = concatBytes(utf8ToBytes(passphrase), salt)
  const firstHash = md5(secret)
  const secondHash = md5(concatBytes(firstHash, secret))
  return cbc(concatBytes(firstHash, secondHash), md5(concatBytes(secondHash, secret)))
}

/** Returns a different result each time for the same text, because the salt is random. */
export function encrypt(text: string, passphrase: string): string {
  if (!passphrase)
    throw new Error('加密未传入密匙!')
  const salt = randomBytes(saltLength)
  const bytes = concatBytes(header, salt, createCipher(passphrase, salt).encrypt(utf8ToBytes(text)))
  return btoa(String.fromCharCode(...bytes))
}

/** Returns an empty text if the encrypted text is invalid or the passphrase is wrong. */
export function decrypt(encrypted: string, passphrase: string): string {
  if (!passphrase)
    throw new Error('解密未传入密匙!')
  try {
    const bytes = Uint8Array.from(atob(encrypted), char => char.charCodeAt(0))
    const saltAndData = bytes.subarray(header.length)
    const decrypted = createCipher(passphrase, saltAndData.subarray(0, saltLength)).decrypt(saltAndData.subarray(saltLength))
    return new TextDecoder('utf-8', { fatal: true }).decode(decrypted)
  }
  catch {
    return ''
  }
}
