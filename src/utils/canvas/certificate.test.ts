import { expect, it } from 'vitest'
import { getCertificateCharacters } from './certificate'

it('uses the description and conclusion of a certificate, or the standard texts if `useCustom` is false', () => {
  const certificate = { name: '', title: '速算小明星', description: '在比赛中获得', conclusion: '继续努力', institutionsName: '小算珠', date: '' }
  expect(getCertificateCharacters(certificate)).toContain('速算小明星在比赛中获得继续努力')
  expect(getCertificateCharacters({ ...certificate, useCustom: false })).toContain('速算小明星在小算珠荣获特颁此证')
})
