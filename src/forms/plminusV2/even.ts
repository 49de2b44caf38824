/*
 * Serves two question families with one implementation; the caller supplies the name and the digit
 * distribution, and only the request uses the distribution. The user sets a count for each operand
 * length directly, so there is no minimum, maximum or separate total to keep in step, and no
 * correction step after a change. The check, the request and the question details each derive what
 * they need from `digits` through `countsOf`.
 */
import type { Family } from '../families'
import type { Field } from '../form'
import type { DigitCounts } from '@/config/dataConfig/params'
import { sum } from 'es-toolkit'
import { ask } from '@/config/service/generationCalls'
import { counts, countsOf, lengths, lengthsOf } from '@/utils/questions/counts'
import { counted } from '../options'
import { allModes, noNumbers } from '../questions'
import { noneToSubtract, sign, sort } from './signs'

interface WholeNumberChainChoices { digits: DigitCounts, mode: number, multiSort: number, multiNum: number, advance: boolean }

/** Creates the question family 均匀题型 (1: all digits are used equally often) or 随机题型 (2: random digits). */
export function even(name: string, digitDistribution: 1 | 2, isTeacher: boolean): Family<WholeNumberChainChoices> {
  // Both fields are defined up front because the editions show the same two in opposite order.
  const digitPatternField: Field<WholeNumberChainChoices> = { at: 'multiNum', label: '多档设数', kind: 'cycle', options: counted('随机设数', '多档同数', '个位为0', '中档为0', '首档后0'), picked: true }
  const difficultyField: Field<WholeNumberChainChoices> = { at: 'advance', kind: 'switch', off: '基础', on: '进阶' }
  return {
    name,
    // Teachers start from a base count of 0 without an override, while students start with two
    // operands of two digits.
    initial: () => isTeacher
      ? { digits: counts(0), mode: 4, multiSort: 1, multiNum: 1, advance: false }
      : { digits: counts(0, { digit2: 2 }), mode: 1, multiSort: 2, multiNum: 1, advance: false },
    fields: [
      sign,
      sort,
      ...isTeacher ? [difficultyField, digitPatternField] : [digitPatternField, difficultyField],
      ...lengths.slice(1).map(length => ({ at: `digits.digit${length}`, label: `${length}位`, after: '笔', kind: 'number', min: 0, max: 200, apart: length === 1 } as const)),
    ],
    // The empty case comes first, so the subtraction check receives at least one length.
    refusal: ({ digits, mode, multiSort }) => {
      const operandLengths = lengthsOf(countsOf(digits))
      return operandLengths.length ? noneToSubtract(mode, multiSort, operandLengths) : noNumbers
    },
    // `multiNum` holds a single choice, but it is sent as an array with one element.
    request: ({ digits, mode, multiSort, multiNum, advance }) => ask('comprehensiveApi', {
      uniform_random: digitDistribution,
      question_type: mode,
      sort: multiSort,
      multiple_gear: [multiNum],
      basic_advanced: advance,
      several: countsOf(digits),
    }),
    // The total is the sum of the counts: two operands with two digits and three with three digits
    // give 5.
    questions: ({ digits }) => ({ modes: allModes, strokes: sum(countsOf(digits)) }),
  }
}
