import type { DivisCfg } from '@/config/dataConfig/params'
import { beforeEach, expect, it } from 'vitest'
import { drawFrom, seeded } from '@/utils/random'
import { divis } from './divis'
import { reckon } from './qgroup.check'

beforeEach(() => drawFrom(seeded(7)))

const of = (digits: number, frac = '0') => ({ digits, frac })
type Operand = ReturnType<typeof of>
const exact = (dividend: Operand, divisor: Operand): DivisCfg => ({ mode: 'diy1', diy1: { dividend, divisor, quotient: 'divisible' } })
const open = (dividend: Operand, divisor: Operand, visibleType: 'frac' | 'rem'): DivisCfg => ({ mode: 'diy1', diy1: { dividend, divisor, quotient: 'indivisible', visibleType } })
const product = (divisor: Operand, quotient: Operand): DivisCfg => ({ mode: 'diy2', diy2: { divisor, quotient } })
const expert = (dividend: Operand, divisor: Operand): DivisCfg => ({ mode: 'nengshou', nengshou: { dividend, divisor } })
const first = (dividend: number, divisor: number, first1 = false): DivisCfg => ({ mode: 'guessfisrtquotient', guessfisrtquotient: { dividend: { digits: dividend }, divisor: { digits: divisor, first1 } } })

const questions = (cfg: DivisCfg) => Array.from({ length: 200 }).fill(cfg).map(() => divis(cfg))

it.each<[string, DivisCfg, operands: RegExp, answer: RegExp]>([
  ['a whole quotient', exact(of(3), of(2)), /^\d{3} ÷[1-9]\d$/, /^([2-9]|\d\d)$/],
  ['a whole quotient of equal lengths', exact(of(2), of(2)), /^\d\d ÷(1[2-9]|[2-4]\d)$/, /^[2-8]$/],
  ['a whole quotient of equal lengths with decimals', exact(of(2, '1'), of(2, '1')), /^\d(\.\d)? ÷[1-4](\.\d)?$/, /^[2-8]$/],
  ['a whole quotient of any length', exact(of(30), of(20)), /^\d{30} ÷\d{20}$/, /^\d{10,11}$/],
  ['decimals', open(of(3, '1'), of(1), 'frac'), /^[1-9]\d\.\d0 ÷[2-9]$/, /^\d+(\.\d\d?)?$/],
  ['a quotient that is not rounded away', open(of(5), of(7), 'frac'), /^\d{5} ÷\d{7}$/, /^0\.0\d$/],
  ['a product', product(of(1), of(2)), /^\d+ ÷[2-9]$/, /^[1-9]\d$/],
  ['a product with decimals', product(of(2, '2'), of(3, '1')), /^\d+(\.\d+)? ÷0\.\d\d$/, /^\d\d(\.\d)?$/],
  ['by a digit from a choice', { mode: 'onetick', onetick: { dividend: of(3), divisor: 408 } }, /^[1-9]\d\d ÷[48]$/, /^\d+(\.\d\d?)?$/],
  ['an expert number', expert(of(3, '****'), of(1, '2')), /^\d{3}\.\d{4} ÷\d\.\d\d$/, /^\d+(\.\d\d?)?$/],
  ['an expert number below one', expert(of(0, '****'), of(0, '2')), /^0\.\d{4} ÷0\.\d\d$/, /^\d+(\.\d\d?)?$/],
])('divides %s', (_, cfg, operands, answer) => {
  for (const { q, a } of questions(cfg)) {
    expect(q.join(' ')).toMatch(operands)
    expect(a).toMatch(answer)
    expect(a).toBe(reckon(q))
  }
})

it('answers with a remainder, and only where there is one', () => {
  for (const { q: [dividend, divisor], a } of questions(open(of(2), of(1), 'rem'))) {
    const [number, by] = [Number(dividend), Number(divisor!.slice(1))]
    expect(a).toBe(`${Math.floor(number / by)}余${number % by}`)
    expect(number % by).toBeGreaterThan(0)
  }
})

it('asks for the first digit of the quotient', () => {
  for (const { q: [dividend, divisor], a } of questions(first(4, 2, true))) {
    expect(divisor).toMatch(/^÷1\d$/)
    expect(a).toBe(`${BigInt(dividend!) / BigInt(divisor!.slice(1))}`.charAt(0))
  }
  expect(questions(first(1, 3)).every(({ a }) => a === '0')).toBe(true)
})

it.each<[string, DivisCfg]>([
  ['请选择被除数位数！', exact(of(0), of(1))],
  ['请选择除数位数！', exact(of(2), of(0, '2'))],
  ['请选择除数位数！', open(of(2), of(0, '2'), 'frac')],
  ['请选择除数位数！', product(of(0, '1'), of(2))],
  ['请选择商位数！', product(of(1), of(0))],
  ['请选择除数位数！', first(3, 0)],
  ['没有此配置！', open(of(1, '4'), of(1), 'frac')],
  ['除数大于被除数，不能生成出得尽的数', exact(of(2), of(3))],
  ['数据异常', { mode: 'onetick', onetick: { dividend: of(3), divisor: 0 } }],
])('refuses with %s', (message, cfg) => {
  expect(() => divis(cfg)).toThrow(message)
})
