/** What each family asks of the question service. */
import type { Factor, MultidrillV2Params, Places } from './record'
import type { Request } from '@/config/service/generationCalls'
import { ask } from '@/config/service/generationCalls'
import { numbers } from '../request'

/**
 * Serves three families that differ here only in `placeType`: 1位数乘 and 单积一口清 send 1, 2位数乘 sends 2.
 * The selected digits go out as `formula`, converted to numbers, while `multiplierCount` takes the
 * digit count that is stored as `multiplicand`.
 */
function placesRequest(placeType: 1 | 2, { multiplier, multiplicand, multiplicandType, includeZeroNum }: Places): Request {
  return ask('placeMultipliApi', {
    formula: numbers(multiplier),
    multiplierCount: multiplicand,
    keepZero: multiplicandType,
    zeroCount: includeZeroNum,
    placeType,
  })
}

/**
 * `zeroCount` is fixed at 1, because the two factors of 乘算综合 bring no zero count of their own. 3
 * whole digits and 2 decimals with `type` 1 become `numberCount` 3, `decimalCount` 2, `keepZero`
 * 1.
 */
const factorConfig = ({ digits, frac, type }: Factor) => ({ numberCount: digits, decimalCount: frac, keepZero: type, zeroCount: 1 })

/**
 * Keyed by the Chinese name of the family. 单积一口清 has to put its `Places` together from two blocks,
 * because its zero count is stored with `multiplier` and its digit count with `multiplicand`.
 */
export const requests: Record<string, (record: MultidrillV2Params) => Request> = {
  '九九口诀': ({ nineNineFormula: { formulas, fill, fillTypes } }) =>
    ask('jiujiuFormulaApi', { formula: numbers(formulas), isFill: fill, fillValue: fillTypes }),
  '错位相加': ({ offsidePlus: { type, strokes, formulas, oneProductDigit, oneProductStroke } }) =>
    ask('dislocationAddApi', { formula: numbers(formulas), questionType: type, questionCount: strokes, placeCount: oneProductDigit, penCount: oneProductStroke }),
  '1位乘2位': ({ oneDigitMultiTwoDigit: { multiplier, carry } }) =>
    ask('oneMultipliTwoApi', { formula: numbers(multiplier), carryType: carry }),
  '1位数乘': ({ oneDigitMulti }) => placesRequest(1, oneDigitMulti),
  '2位数乘': ({ twoDigitMulti }) => placesRequest(2, twoDigitMulti),
  // The service calls the first factor multiplier.
  '乘算综合': ({ multiSynthesis: { multiplicand, multiplier, answerRetain, alternate } }) => ask('synthesisMultipliApi', {
    multiplierConfig: factorConfig(multiplicand),
    multiplicandConfig: factorConfig(multiplier),
    answerDecimalCount: answerRetain,
    isInterchange: alternate,
  }),
  '本个后进': ({ unitLastCarry: { multiplicand, multiplier } }) =>
    ask('behindMultipliApi', { formula: numbers(multiplier.value), multiplierCount: multiplicand.digits, keepZero: multiplicand.type, zeroCount: multiplicand.includeZeroNum }),
  '单积一口清': ({ onetick: { multiplicand, multiplier } }) => placesRequest(1, {
    multiplier: multiplier.value,
    multiplicand: multiplicand.digits,
    multiplicandType: multiplicand.type,
    includeZeroNum: multiplier.includeZeroNum,
  }),
}
