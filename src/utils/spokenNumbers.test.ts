import { beforeEach, expect, it, vi } from 'vitest'
import { convertSound } from './spokenNumbers'
import { connectUser } from './userSettings'

const setUser = (user?: { read_ten?: 0 | 1 }) => connectUser(() => ({ engine: '', user, serviceRoot: '' }))
beforeEach(() => setUser({ read_ten: 0 }))

it.each([
  [0, '0'],
  ['0', '0'],
  ['', ''],
  ['5', '5'],
  ['05', '05'],
  ['10', '十'],
  ['12', '十2'],
  ['20', '2十'],
  ['101', '1百01'],
  ['110', '1百1十'],
  ['1000', '1千'],
  ['1010', '1千01十'],
  ['10001', '1万01'],
  ['12345', '1万2千3百4十5'],
  ['100000', '十万'],
  ['110000', '十1万'],
  ['1000000', '1百万'],
  ['1203456', '1百2十万03千4百5十6'],
  ['100000000', '1亿'],
  ['100000001', '1亿01'],
  ['1000000000', '十亿'],
  ['123456789', '1亿2千3百4十5万6千7百8十9'],
  ['1000000000000', '1万亿'],
  ['10000000000000000', '1亿亿'],
  ['100000000000000000005', '1万亿亿05'],
  [1e15, ''],
  ['1,234', '1千2百3十4'],
  ['0.5', '零点5'],
  [0.0000001, '零点0000001'],
  ['3.50', '3点5'],
  ['3.0', '3'],
  ['12.05', '十2点05'],
])('converts %j to the spoken text', (value, text) => {
  expect(convertSound(value)).toBe(text)
})

it('converts a number digit by digit', () => {
  expect(['205', '3.5', '1,234'].map(value => convertSound(value, true))).toEqual(['二零五', '三五', '一二三四'])
})

it('speaks 一 before 十 if the user has chosen this or has no such setting', () => {
  setUser({ read_ten: 1 })
  expect(['10', '110000', '12.05', '110'].map(value => convertSound(value))).toEqual(['1十', '1十1万', '1十2点05', '1百1十'])
  setUser({})
  expect(convertSound('10')).toBe('1十')
})

it('logs a warning if nobody is signed in', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  setUser()
  expect(convertSound('10')).toBe('十')
  expect(warn).toHaveBeenCalledWith('无法读取read_ten 采用默认值')
})
