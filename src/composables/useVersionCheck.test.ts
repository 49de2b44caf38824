import { expect, it, vi } from 'vitest'
import { getSafeLinkUrl, isNewerVersion } from './useVersionCheck'

vi.mock('@/utils/notice', () => ({}))

it.each([
  ['1.1.150', true],
  ['1.2.0', true],
  ['1.2', true],
  ['2.0.0', true],
  ['1.1.149', false],
  ['1.0.200', false],
  ['1.1.148', false],
  ['0.9.999', false],
  ['1.1', false],
  ['1.x.150', true],
])('%s is newer than 1.1.149: %s', (offered, expected) => {
  expect(isNewerVersion(offered, '1.1.149')).toBe(expected)
})

it.each([
  ['https://example.com/app.apk', true],
  ['itms-apps://example.com/app', true],
  ['javascript:alert()', false],
  ['JavaScript:alert()', false],
  ['\n javascript:alert()', false],
  ['java\tscript:alert()', false],
])('%j can be opened: %s', (url, isAllowed) => {
  expect(getSafeLinkUrl(url)).toBe(isAllowed ? url : '')
})
