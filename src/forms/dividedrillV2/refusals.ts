/** Choices from which no question can be made, and what helps. */
import type { DividedrillV2Params, Modes } from './record'
import { range } from 'es-toolkit'

const tooLong = '除数太长，请减少除数位数'

/** Some kinds need more digits: one digit is never 0, and a dividend as long as its divisor always holds it at its head. */
function longRefusal({ mode, diy1: { dividend, divisor, type1, type2 } }: Modes<number>) {
  if (mode === 2)
    return
  if (divisor > dividend)
    return tooLong
  if (dividend === 1 && type2 === 'zero')
    return '1位数里没有“0”，请增加位数'
  if (dividend === divisor && !type1.includes('big'))
    return '位数相同时只有“被大”，请改选题型'
}

function oneDigitRefusal({ mode, diy1, diy2 }: Modes<string[]>) {
  const [length, { divisor, type1, type2 }] = mode === 1 ? [diy1.dividend, diy1] : [diy2.quotient, diy2]
  // What numbers of three digits don't offer, longer ones don't either.
  const least = 10 ** (Math.min(length, 3) - 1)
  const fits = (number: number, by: string) => {
    const dividend = mode === 1 ? number : number * Number(by)
    return dividend % Number(by) === 0
      && type1.includes(`${dividend}`[0]! >= by ? 'big' : 'small')
      && (type2 === 'random' || `${number}`.includes('0') === (type2 === 'zero'))
  }
  if (!divisor.some(by => range(least, 10 * least).some(number => fits(number, by))))
    return '没有这样的题目，请增加位数或改选题型'
}

function synthesisRefusal({ mode, diy1: { dividend, divisor, dividendFrac, divisorFrac, answerRetain, type } }: DividedrillV2Params['divideSynthesis']) {
  if (mode === 2)
    return
  if (!dividend && !dividendFrac)
    return '请选择被除数位数'
  if (!divisor && !divisorFrac)
    return '请选择除数位数'
  if (type === 'cbj') {
    // Something of the answer must be left when it is rounded. Nothing is divided by 1.
    if (!dividend && !answerRetain && divisor === 1 && !divisorFrac)
      return '答案会是0，请多保留几位小数'
    return divisor > dividend + answerRetain + 1 ? tooLong : undefined
  }
  const kept = type === 'zc' ? 0 : answerRetain || Math.max(0, dividendFrac - divisorFrac)
  if (dividendFrac > divisorFrac + kept)
    return '被除数的小数太多，请让答案多保留几位小数'
  // A last decimal is never 0. So a divisor that has one isn't made of tens, but of twos or fives.
  const lost = divisorFrac && Math.log10(2) * Math.max(0, divisorFrac + kept - dividendFrac)
  // Of those that only just fit there are too few for a set.
  if (divisor - 0.4 > dividend + kept - lost)
    return tooLong
}

export const refusals: Record<string, (record: DividedrillV2Params) => string | false | undefined> = {
  '有余填空': ({ remainderFill }) => remainderFill.formulas.join() === '1' && '除以1没有余数，请再选一个数字',
  '1位数除': ({ oneDigitDivide }) => oneDigitRefusal(oneDigitDivide),
  '多位数除': ({ multidigitDivide }) => longRefusal(multidigitDivide),
  '有余除算': ({ remainderDivide }) => longRefusal(remainderDivide),
  '除算综合': ({ divideSynthesis }) => synthesisRefusal(divideSynthesis),
}
