/*
 * Builds the question family in which two factors, each with its own whole digits, decimals and
 * zero setting, are multiplied and the answer keeps a chosen number of decimals. The fields write
 * into one `Synthesis` value, `refusal` runs that value through an ordered list of tests, and
 * `request` maps it to the parameters of the service. The limits of the fields alone still admit
 * combinations that the tests refuse, such as 10 whole digits with 4 decimals, 14 places in all.
 */
import type { Family } from '../families'
import type { Fields } from '../form'
import { ask } from '@/config/service/generationCalls'
import { zeros } from './places'

/** So many whole digits and so many decimals. */
interface Factor { digits: number, frac: number, type: number }
interface Synthesis { multiplicand: Factor, multiplier: Factor, alternate: boolean, answerRetain: number }

const places = ({ digits, frac }: Factor) => digits + frac
const tooFew = (factor: Factor) => factor.type === 1 && places(factor) < 2
/**
 * Has two places and so passes `tooFew`; that is why it needs a test of its own.
 */
const onePlusOne = ({ digits, frac, type }: Factor) => type === 1 && digits === 1 && frac === 1

/** A product of factors below 1 may be rounded to nothing: at least one half of the last place must be possible. */
function isLost({ multiplicand, multiplier, answerRetain }: Synthesis) {
  // `||` binds tighter than `?:`, so 0.09 is taken only for a factor with no whole digits, two
  // decimals and `type` 1. Without whole digits, other factors count as 1, an upper bound.
  const largest = ({ digits, frac, type }: Factor) => digits || !(type === 1 && frac === 2) ? 10 ** digits : 0.09
  // Two factors of 0.09 give 0.0081: with one decimal kept that is 0.081, so the answer is lost;
  // with two it is 0.81 and passes.
  return largest(multiplicand) * largest(multiplier) * 10 ** answerRetain < 0.5
}

/** In this order; the first that applies is said. */
const refusals: [applies: (choices: Synthesis) => boolean, text: string][] = [
  [({ multiplicand }) => !places(multiplicand), '乘算1和小数位数不能同时为0'],
  [({ multiplier }) => !places(multiplier), '乘算2和小数位数不能同时为0'],
  [({ multiplicand }) => places(multiplicand) > 12, '乘算1和小数总位数小于等于12'],
  [({ multiplier }) => places(multiplier) > 12, '乘算2和小数总位数小于等于12'],
  [({ multiplicand }) => tooFew(multiplicand), '含“0”必须要乘算1和小数总位数大于等于2'],
  [({ multiplicand }) => onePlusOne(multiplicand), '乘算1和小数都为1时不能含0'],
  [({ multiplier }) => tooFew(multiplier), '含“0”必须要乘算2和小数总位数大于等于2'],
  [({ multiplier }) => onePlusOne(multiplier), '乘算2和小数都为1时不能含0'],
  [({ answerRetain }) => answerRetain > 4, '答案保留最大4位'],
  [isLost, '答案会是0，请多保留几位小数'],
]

const config = ({ digits, frac, type }: Factor) => ({ numberCount: digits, decimalCount: frac, keepZero: type, zeroCount: 1 })

export function synthesis(teacher: boolean): Family<Synthesis> {
  const factor = (name: 'multiplicand' | 'multiplier', row: string): Fields<Synthesis> => [
    { at: `${name}.digits`, row, label: teacher ? '整数' : undefined, after: '位', kind: 'number', min: 0, max: 10 },
    { at: `${name}.frac`, label: '小数', after: '位', kind: 'number', min: 0, max: 4 },
    { at: `${name}.type`, ...zeros },
  ]
  return {
    name: '乘算综合',
    initial: () => ({ multiplicand: { digits: 3, frac: 0, type: 2 }, multiplier: { digits: 3, frac: 0, type: 2 }, alternate: false, answerRetain: 0 }),
    fields: [
      ...factor('multiplicand', '乘数1'),
      ...factor('multiplier', '乘数2'),
      { at: 'alternate', row: '', label: '乘数交替互换位置', kind: 'switch' },
      { at: 'answerRetain', label: '答案保留', after: '位小数', kind: 'number', min: 0, max: 4 },
    ],
    // Gives undefined when no test applies, which means the choices are accepted.
    refusal: choices => refusals.find(([applies]) => applies(choices))?.[1],
    // The service calls the first factor multiplier.
    request: ({ multiplicand, multiplier, answerRetain, alternate }) => ask('synthesisMultipliApi', {
      multiplierConfig: config(multiplicand),
      multiplicandConfig: config(multiplier),
      answerDecimalCount: answerRetain,
      isInterchange: alternate,
    }),
  }
}
