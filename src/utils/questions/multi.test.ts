import type { MultiCfg } from '@/config/dataConfig/generatorSettings'
import { beforeEach, expect, it } from 'vitest'
import { calculateExactAnswer } from '@/testing/exactAnswer'
import { createSeededRandom, setRandomSource } from '@/utils/random'
import { multi } from './multi'

beforeEach(() => setRandomSource(createSeededRandom(7)))

const factor = (digits: number, frac = '0') => ({ digits, frac })
const twoFactors = (multiplicand: ReturnType<typeof factor>, multiplier: ReturnType<typeof factor>): MultiCfg => ({ mode: 'diy', diy: { multiplicand, multiplier } })

it.each<[string, MultiCfg, RegExp]>([
  ['two factors with different digit counts', twoFactors(factor(2), factor(1)), /^[1-9]{2} x[2-9]$/],
  ['decimals that are included in the number of digits', twoFactors(factor(3, '2'), factor(1, '2')), /^[1-9]\.[1-9]{2} x0\.0[2-9]$/],
  ['decimals whose product is not rounded to 0', twoFactors(factor(1, '2'), factor(1, '2')), /^0\.0[6-9] x0\.0[6-9]$/],
  ['two factors with ten digits', twoFactors(factor(10), factor(10)), /^[1-9]{10} x[1-9]{10}$/],
  ['a multiplier that is one of the selected digits', { mode: 'onetick', onetick: { mode: 'multiplicand', multiplicand: factor(3), multiplier: { ...factor(0), value: 3057 } } }, /^[1-9]\d\d x[357]$/],
  ['decimals in addition to the number of digits', { mode: 'onetick', onetick: { mode: 'multiplier', multiplicand: { ...factor(0), value: 8 }, multiplier: factor(1, '2') } }, /^8 x[1-9]\.[1-9]{2}$/],
  ['a number of decimals that was stored as a number', { mode: 'onetick', onetick: { mode: 'multiplicand', multiplicand: { digits: 2, frac: 0 as never }, multiplier: { ...factor(0), value: 8 } } }, /^[1-9]\d x8$/],
  ['three factors, if the maximum number of digits is smaller than the minimum', { mode: 'repeat', repeat: { mindigits: 3, maxdigits: 1, strokes: 3, frac: '0' } }, /^[1-9]{3} x[1-9]{3} x[1-9]{3}$/],
  ['ten long factors', { mode: 'repeat', repeat: { mindigits: 9, maxdigits: 10, strokes: 10, frac: '2' } }, /^[1-9]{7,8}\.[1-9]{2}( x[1-9]{7,8}\.[1-9]{2}){9}$/],
])('generates a multiplication with %s', (_, cfg, pattern) => {
  for (let time = 0; time < 200; time++) {
    const { q, a } = multi(cfg)
    expect(q.join(' ')).toMatch(pattern)
    expect(a).toBe(calculateExactAnswer(q))
  }
})

it('swaps the settings of the two factors before every question, and leaves them swapped for the next question set', () => {
  const cfg = twoFactors(factor(2), factor(1))
  cfg.diy!.isMultiSwitch = true
  expect([multi(cfg), multi(cfg), multi(cfg)].map(({ q }) => q[0]!.length)).toEqual([1, 2, 1])
  expect(cfg.diy).toMatchObject({ multiplicand: factor(1), multiplier: factor(2) })
})

it.each<[string, MultiCfg]>([
  ['请选择被乘数位数！', twoFactors(factor(0, '2'), factor(1))],
  ['请选择乘数位数！', twoFactors(factor(1), factor(0))],
  ['请选择被乘数位数！', { mode: 'repeat', repeat: { mindigits: 0, maxdigits: 2, strokes: 3, frac: '0' } }],
  ['数据异常', { mode: 'repeat', repeat: { mindigits: 1, maxdigits: 2, strokes: 0, frac: '0' } }],
  ['数据异常', { mode: 'onetick', onetick: { mode: 'multiplicand', multiplicand: factor(2), multiplier: factor(0) } }],
  ['数据异常', { mode: 'onetick', onetick: { mode: 'multiplicand', multiplicand: factor(2), multiplier: { ...factor(0), value: 0 } } }],
])('throws "%s" for invalid settings', (message, cfg) => {
  expect(() => multi(cfg)).toThrow(message)
})
