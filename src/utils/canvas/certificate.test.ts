import { expect, it } from 'vitest'
import { certificateText } from './certificate'

it('puts words around the title: its own, or those that an institution always has', () => {
  const certificate = { name: '', title: '速算小明星', description: '在比赛中获得', conclusion: '继续努力', institutionsName: '小算珠', date: '' }
  expect(certificateText(certificate)).toContain('速算小明星在比赛中获得继续努力')
  expect(certificateText({ ...certificate, useCustom: false })).toContain('速算小明星在小算珠荣获特颁此证')
})
