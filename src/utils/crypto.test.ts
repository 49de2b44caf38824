import { expect, it } from 'vitest'
import { decrypt, encrypt } from './crypto'

const phrase = '4827193'

it.each(['student01', '小明 2024', 'a text of more than one block, sixteen bytes each', ''])('gives back %j', (text) => {
  const once = encrypt(text, phrase)
  expect(once).not.toBe(encrypt(text, phrase))
  expect(decrypt(once, phrase)).toBe(text)
})

it('reads what OpenSSL writes', () => {
  // printf … | openssl enc -aes-256-cbc -md md5 -a -pass pass:4827193
  expect(decrypt('U2FsdGVkX1+tuaHYp/CdBQaXpd1b30x1ZRqWRFl9UjQ=', phrase)).toBe('zhang')
  expect(decrypt('U2FsdGVkX18dGs4mzGmDedWEbHCbhx/fUQ4nSa2Bk9A=\n', phrase)).toBe('小明 2024')
  expect(decrypt('U2FsdGVkX18qX691kQIt2LkFRGo67PyYaw8cQ1oo3cY=', phrase)).toBe('')
})

it.each(['', 'zhang', '小明', 'U2FsdGVkX1+tuaHYp/CdBQ==', 'U2FsdGVkX1+tuaHYp/CdBQaXpd1b30x1ZRqWRFl9'])('reads the damaged text %j as empty', (text) => {
  expect(decrypt(text, phrase)).toBe('')
})

it('reads nothing under another phrase and refuses to work without one', () => {
  expect(decrypt('U2FsdGVkX1+tuaHYp/CdBQaXpd1b30x1ZRqWRFl9UjQ=', '1234567')).toBe('')
  expect(() => encrypt('zhang', '')).toThrow('加密未传入密匙!')
  expect(() => decrypt('zhang', '')).toThrow('解密未传入密匙!')
})
