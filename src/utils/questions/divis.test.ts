import type { DivisCfg } from '@/config/dataConfig/generatorSettings'
import { beforeEach, expect, it } from 'vitest'
import { calculateExactAnswer } from '@/testing/exactAnswer'
import { createSeededRandom, setRandomSource } from '@/utils/random'
import { divis } from './divis'

beforeEach(() => setRandomSource(createSeededRandom(7)))

const operand = (digits: number, frac = '0') => ({ digits, frac })
type Operand = ReturnType<typeof operand>
const divisible = (dividend: Operand, divisor: Operand): DivisCfg => ({ mode: 'diy1', diy1: { dividend, divisor, quotient: 'divisible' } })
const indivisible = (dividend: Operand, divisor: Operand, visibleType: 'frac' | 'rem'): DivisCfg => ({ mode: 'diy1', diy1: { dividend, divisor, quotient: 'indivisible', visibleType } })
const calculatedDividend = (divisor: Operand, quotient: Operand): DivisCfg => ({ mode: 'diy2', diy2: { divisor, quotient } })
const expertExam = (dividend: Operand, divisor: Operand): DivisCfg => ({ mode: 'nengshou', nengshou: { dividend, divisor } })
const firstDigit = (dividend: number, divisor: number, first1 = false): DivisCfg => ({ mode: 'guessfisrtquotient', guessfisrtquotient: { dividend: { digits: dividend }, divisor: { digits: divisor, first1 } } })

const generateQuestions = (cfg: DivisCfg) => Array.from({ length: 200 }).fill(cfg).map(() => divis(cfg))

it.each<[string, DivisCfg, operands: RegExp, answer: RegExp]>([
  ['a whole quotient', divisible(operand(3), operand(2)), /^\d{3} ÷[1-9]\d$/, /^([2-9]|\d\d)$/],
  ['a whole quotient, and operands with equally many digits', divisible(operand(2), operand(2)), /^\d\d ÷(1[2-9]|[2-4]\d)$/, /^[2-8]$/],
  ['a whole quotient, and decimals in operands with equally many digits', divisible(operand(2, '1'), operand(2, '1')), /^\d(\.\d)? ÷[1-4](\.\d)?$/, /^[2-8]$/],
  ['a whole quotient, and very long operands', divisible(operand(30), operand(20)), /^\d{30} ÷\d{20}$/, /^\d{10,11}$/],
  ['decimals in the dividend and the answer', indivisible(operand(3, '1'), operand(1), 'frac'), /^[1-9]\d\.\d0 ÷[2-9]$/, /^\d+(\.\d\d?)?$/],
  ['a small quotient that is not rounded to 0', indivisible(operand(5), operand(7), 'frac'), /^\d{5} ÷\d{7}$/, /^0\.0\d$/],
  ['a given number of digits in the quotient', calculatedDividend(operand(1), operand(2)), /^\d+ ÷[2-9]$/, /^[1-9]\d$/],
  ['decimals in the divisor and the quotient', calculatedDividend(operand(2, '2'), operand(3, '1')), /^\d+(\.\d+)? ÷0\.\d\d$/, /^\d\d(\.\d)?$/],
  ['a one-digit divisor from the selected digits', { mode: 'onetick', onetick: { dividend: operand(3), divisor: 408 } }, /^[1-9]\d\d ÷[48]$/, /^\d+(\.\d\d?)?$/],
  ['the decimals of a junior expert exam', expertExam(operand(3, '****'), operand(1, '2')), /^\d{3}\.\d{4} ÷\d\.\d\d$/, /^\d+(\.\d\d?)?$/],
  ['numbers below 1 in a junior expert exam', expertExam(operand(0, '****'), operand(0, '2')), /^0\.\d{4} ÷0\.\d\d$/, /^\d+(\.\d\d?)?$/],
])('generates divisions with %s', (_, cfg, operands, answer) => {
  for (const { q, a } of generateQuestions(cfg)) {
    expect(q.join(' ')).toMatch(operands)
    expect(a).toMatch(answer)
    expect(a).toBe(calculateExactAnswer(q))
  }
})

it('the answer contains the remainder, which is never 0', () => {
  for (const { q: [dividend, divisor], a } of generateQuestions(indivisible(operand(2), operand(1), 'rem'))) {
    const [dividendNumber, divisorNumber] = [Number(dividend), Number(divisor!.slice(1))]
    expect(a).toBe(`${Math.floor(dividendNumber / divisorNumber)}余${dividendNumber % divisorNumber}`)
    expect(dividendNumber % divisorNumber).toBeGreaterThan(0)
  }
})

it('the answer is only the first digit of the quotient', () => {
  for (const { q: [dividend, divisor], a } of generateQuestions(firstDigit(4, 2, true))) {
    expect(divisor).toMatch(/^÷1\d$/)
    expect(a).toBe(`${BigInt(dividend!) / BigInt(divisor!.slice(1))}`.charAt(0))
  }
  expect(generateQuestions(firstDigit(1, 3)).every(({ a }) => a === '0')).toBe(true)
})

it.each<[string, DivisCfg]>([
  ['请选择被除数位数！', divisible(operand(0), operand(1))],
  ['请选择除数位数！', divisible(operand(2), operand(0, '2'))],
  ['请选择除数位数！', indivisible(operand(2), operand(0, '2'), 'frac')],
  ['请选择除数位数！', calculatedDividend(operand(0, '1'), operand(2))],
  ['请选择商位数！', calculatedDividend(operand(1), operand(0))],
  ['请选择除数位数！', firstDigit(3, 0)],
  ['没有此配置！', indivisible(operand(1, '4'), operand(1), 'frac')],
  ['除数大于被除数，不能生成出得尽的数', divisible(operand(2), operand(3))],
  ['数据异常', { mode: 'onetick', onetick: { dividend: operand(3), divisor: 0 } }],
])('throws an error if settings are missing or impossible: %s', (message, cfg) => {
  expect(() => divis(cfg)).toThrow(message)
})
