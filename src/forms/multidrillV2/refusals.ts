/** Choices from which no question can be made, and what helps. */
import type { Factor, MultidrillV2Params } from './record'

const places = ({ digits, frac }: Factor) => digits + frac
const tooFew = (factor: Factor) => factor.type === 1 && places(factor) < 2
const onePlusOne = ({ digits, frac, type }: Factor) => type === 1 && digits === 1 && frac === 1

/** A product of factors below 1 may be rounded to nothing: at least one half of the last place must be possible. */
function isLost({ multiplicand, multiplier, answerRetain }: MultidrillV2Params['multiSynthesis']) {
  const largest = ({ digits, frac, type }: Factor) => digits || !(type === 1 && frac === 2) ? 10 ** digits : 0.09
  return largest(multiplicand) * largest(multiplier) * 10 ** answerRetain < 0.5
}

/** In this order; the first that applies is said. */
const synthesisRefusals: [applies: (block: MultidrillV2Params['multiSynthesis']) => boolean, text: string][] = [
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

export const refusals: Record<string, (record: MultidrillV2Params) => string | false | undefined> = {
  '1位乘2位': ({ oneDigitMultiTwoDigit: { multiplier, carry } }) => carry < 4 && multiplier.join() === '1' && '乘1没有进位，请再选一个数字',
  '2位数乘': ({ twoDigitMulti }) => twoDigitMulti.multiplier.join() === '0' && '乘数2的首位不能是0，请再选一个数字',
  '乘算综合': ({ multiSynthesis }) => synthesisRefusals.find(([applies]) => applies(multiSynthesis))?.[1],
  '单积一口清': ({ onetick }) => !onetick.multiplicand.digits && '请选择乘数1的位数',
}
