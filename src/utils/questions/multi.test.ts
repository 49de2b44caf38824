import type { MultiCfg } from '@/config/dataConfig/params'
import { beforeEach, expect, it } from 'vitest'
import { drawFrom, seeded } from '@/utils/random'
import { multi } from './multi'
import { reckon } from './qgroup.check'

beforeEach(() => drawFrom(seeded(7)))

const of = (digits: number, frac = '0') => ({ digits, frac })
const diy = (multiplicand: ReturnType<typeof of>, multiplier: ReturnType<typeof of>): MultiCfg => ({ mode: 'diy', diy: { multiplicand, multiplier } })

it.each<[string, MultiCfg, RegExp]>([
  ['two lengths', diy(of(2), of(1)), /^[1-9]{2} x[2-9]$/],
  ['decimals among the digits', diy(of(3, '2'), of(1, '2')), /^[1-9]\.[1-9]{2} x0\.0[2-9]$/],
  ['decimals whose product is not rounded away', diy(of(1, '2'), of(1, '2')), /^0\.0[6-9] x0\.0[6-9]$/],
  ['ten digits each', diy(of(10), of(10)), /^[1-9]{10} x[1-9]{10}$/],
  ['one digit from a choice', { mode: 'onetick', onetick: { mode: 'multiplicand', multiplicand: of(3), multiplier: { ...of(0), value: 3057 } } }, /^[1-9]\d\d x[357]$/],
  ['decimals behind the digits', { mode: 'onetick', onetick: { mode: 'multiplier', multiplicand: { ...of(0), value: 8 }, multiplier: of(1, '2') } }, /^8 x[1-9]\.[1-9]{2}$/],
  ['a chain, its longest factor as long as the shortest at least', { mode: 'repeat', repeat: { mindigits: 3, maxdigits: 1, strokes: 3, frac: '0' } }, /^[1-9]{3} x[1-9]{3} x[1-9]{3}$/],
  ['a chain of ten long factors', { mode: 'repeat', repeat: { mindigits: 9, maxdigits: 10, strokes: 10, frac: '2' } }, /^[1-9]{7,8}\.[1-9]{2}( x[1-9]{7,8}\.[1-9]{2}){9}$/],
])('multiplies %s', (_, cfg, form) => {
  for (let time = 0; time < 200; time++) {
    const { q, a } = multi(cfg)
    expect(q.join(' ')).toMatch(form)
    expect(a).toBe(reckon(q))
  }
})

it('lets the longer factor change sides from question to question and leaves the settings so', () => {
  const cfg = diy(of(2), of(1))
  cfg.diy!.isMultiSwitch = true
  expect([multi(cfg), multi(cfg), multi(cfg)].map(({ q }) => q[0]!.length)).toEqual([1, 2, 1])
  expect(cfg.diy).toMatchObject({ multiplicand: of(1), multiplier: of(2) })
})

it.each<[string, MultiCfg]>([
  ['请选择被乘数位数！', diy(of(0, '2'), of(1))],
  ['请选择乘数位数！', diy(of(1), of(0))],
  ['请选择被乘数位数！', { mode: 'repeat', repeat: { mindigits: 0, maxdigits: 2, strokes: 3, frac: '0' } }],
  ['数据异常', { mode: 'repeat', repeat: { mindigits: 1, maxdigits: 2, strokes: 0, frac: '0' } }],
  ['数据异常', { mode: 'onetick', onetick: { mode: 'multiplicand', multiplicand: of(2), multiplier: of(0) } }],
  ['数据异常', { mode: 'onetick', onetick: { mode: 'multiplicand', multiplicand: of(2), multiplier: { ...of(0), value: 0 } } }],
])('refuses with %s', (message, cfg) => {
  expect(() => multi(cfg)).toThrow(message)
})
