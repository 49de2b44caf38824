/*
 * Checks encryption and decryption against each other and against fixed OpenSSL results. The fixed
 * ones are needed because a round trip would also succeed if both functions used the same wrong
 * format.
 */
import { expect, it } from 'vitest'
import { decrypt, encrypt } from './crypto'

const passphrase = '4827193'

it.each(['student01', '小明 2024', 'a text of more than one block, sixteen bytes each', ''])('decrypts %j after encrypting it', (text) => {
  const encrypted = encrypt(text, passphrase)
  // The random salt changes the key and the output each time.
  expect(encrypted).not.toBe(encrypt(text, passphrase))
  expect(decrypt(encrypted, passphrase)).toBe(text)
})

it('decrypts texts that were encrypted with OpenSSL', () => {
  // printf … | openssl enc -aes-256-cbc -md md5 -a -pass pass:4827193
  expect(decrypt('U2FsdGVkX1+tuaHYp/CdBQaXpd1b30x1ZRqWRFl9UjQ=', passphrase)).toBe('zhang')
  // The line break at the end does no harm, because `atob` skips whitespace.
  expect(decrypt('U2FsdGVkX18dGs4mzGmDedWEbHCbhx/fUQ4nSa2Bk9A=\n', passphrase)).toBe('小明 2024')
  expect(decrypt('U2FsdGVkX18qX691kQIt2LkFRGo67PyYaw8cQ1oo3cY=', passphrase)).toBe('')
})

it.each(['', 'zhang', '小明', 'U2FsdGVkX1+tuaHYp/CdBQ==', 'U2FsdGVkX1+tuaHYp/CdBQaXpd1b30x1ZRqWRFl9'])('returns an empty text for the invalid input %j', (text) => {
  expect(decrypt(text, passphrase)).toBe('')
})

it('returns an empty text for a wrong passphrase, and throws an error without a passphrase', () => {
  expect(decrypt('U2FsdGVkX1+tuaHYp/CdBQaXpd1b30x1ZRqWRFl9UjQ=', '1234567')).toBe('')
  // Both functions check the passphrase first, outside the `try` of `decrypt`, so this error isn't
  // turned into an empty text.
  expect(() => encrypt('zhang', '')).toThrow('加密未传入密匙!')
  expect(() => decrypt('zhang', '')).toThrow('解密未传入密匙!')
})
