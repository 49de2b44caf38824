/** What each family asks of the question service. */
import type { DividedrillV2Params, Fill, Modes } from './record'
import type { Request } from '@/config/service/generationCalls'
import { ask } from '@/config/service/generationCalls'
import { numbers } from '../request'

/**
 * `as const` keeps the result type at 0 or 1 instead of widening it to `number`.
 */
const flag = (chosen: boolean) => chosen ? 1 as const : 0 as const
const fills = ({ formulas, fill }: Fill) => ({ counting_options: numbers(formulas), filling_options: fill })

/** The dividend's length is always that of mode 1 and the quotient's that of mode 2; `model` says which one counts. */
function modes<Divisor>({ mode, diy1, diy2 }: Modes<Divisor>) {
  // Only the divisor and the kinds follow the mode.
  const { divisor, type1, type2 } = mode === 1 ? diy1 : diy2
  // `divisor` is a list of digits or a digit count, depending on the caller. Both callers take it
  // out and send it under the name that their API uses.
  return {
    model: mode,
    bcs_count: diy1.dividend,
    quotient: diy2.quotient,
    divisor,
    options: {
      big: flag(type1.includes('big')),
      small: flag(type1.includes('small')),
      zero: flag(type2 === 'zero'),
      no_zero: flag(type2 === 'noZero'),
      random: flag(type2 === 'random'),
    },
  }
}

/**
 * Serves the two question types whose divisor is given as a digit count.
 */
function longRequest(apiName: 'multiDigitDivisionApi' | 'remainderDivisionApi', block: Modes<number>): Request {
  // Taking `divisor` and `quotient` out of the body keeps them from being sent twice. A divisor of
  // 2 digits and a quotient of 3 become `cs_count: 2` and `quotient_count: 3`.
  const { divisor, quotient, ...body } = modes(block)
  return ask(apiName, { ...body, cs_count: divisor, quotient_count: quotient })
}

/**
 * The keys are the names that `calc` holds, and each function reads only its own block. As the key
 * type is `string`, the compiler doesn't report a misspelled or forgotten name.
 */
export const requests: Record<string, (record: DividedrillV2Params) => Request> = {
  '九九填空': ({ nineNineFill }) => ask('jiujiuFillGapApi', fills(nineNineFill)),
  '有余填空': ({ remainderFill }) => ask('fillInRemainderApi', fills(remainderFill)),
  '估商训练': ({ guessfisrtquotient: { dividend, divisor, type1, type2 } }) => ask('appraiserApi', {
    bcs_count: dividend,
    cs_count: divisor,
    options: {
      big: flag(type1.includes('big')),
      small: flag(type1.includes('small')),
      csgs: flag(type2.includes('csgs')),
      csgs_1: flag(type2.includes('csgs1')),
      csgs_2: flag(type2.includes('csgs2')),
    },
  }),
  '错位相减': ({ offsideMinus: { type, strokes, formulas, cDigit, cStrokes } }) =>
    ask('dislocationMinusApi', { model: type, line_count: type === 1 ? strokes : cStrokes, cs_count: cDigit, cs_list: numbers(formulas) }),
  '1位数除': ({ oneDigitDivide }) => {
    // Unlike in `longRequest`, `quotient` stays in the body, because this API takes it under that
    // name.
    const { divisor, ...body } = modes(oneDigitDivide)
    return ask('oneDigitDivisionApi', { ...body, cs_list: numbers(divisor) })
  },
  '多位数除': ({ multidigitDivide }) => longRequest('multiDigitDivisionApi', multidigitDivide),
  '有余除算': ({ remainderDivide }) => longRequest('remainderDivisionApi', remainderDivide),
  '除算综合': ({ divideSynthesis: { mode, diy1, diy2 } }) => {
    // Fields that belong to the other mode get fixed values. In mode 2, a quotient of 2 digits and
    // a divisor of 1 give `bcs_count: 1`, `cs_count: 1` and `quotient_count: 2`, and the dividend
    // and answer decimals are 0.
    const first = mode === 1
    // `single_choice` reads `diy1.type` in both modes, and exactly one of its three flags is 1.
    return ask('divisionQuestionsApi', {
      model: mode,
      bcs_count: first ? diy1.dividend : 1,
      cs_count: first ? diy1.divisor : diy2.divisor,
      quotient_count: first ? 0 : diy2.quotient,
      dividend_decimal: first ? diy1.dividendFrac : 0,
      divisor_decimal: first ? diy1.divisorFrac : diy2.divisorFrac,
      quotient_decimal: first ? 0 : diy2.quotientFrac,
      answer_decimal: first ? diy1.answerRetain : 0,
      single_choice: { cj: flag(diy1.type === 'cj'), cbj: flag(diy1.type === 'cbj'), zc: flag(diy1.type === 'zc') },
    })
  },
}
