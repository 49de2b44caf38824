import type { QuestionFamily } from '../familyForm'
import type { OperandLengthChoices } from './operandLengths'
import type { DigitCounts } from '@/config/dataConfig/generatorSettings'
import { createGenerationRequest } from '@/config/service/generationCalls'
import { createDigitCounts } from '@/utils/questions/digitCounts'
import { sample } from '@/utils/random'
import { noOperandsMessage, tooFewOperandsMessage } from '../modesAndMessages'
import { createNumberedOptions, createOptions } from '../options'
import { noSubtractionInOrderMessage, sortOrderField } from './chainTypeAndOrder'
import { correctOperandLengths, createCountFieldPerLength, createOperandLengthRequest, getCountPerLength, hasDifferentLengths, maxLengthField, minLengthField, operandCountField } from './operandLengths'

interface ErrorProneChoices extends OperandLengthChoices {
  /** 1: carries (连续进位). 2: borrows (连续退位). 3: answers that are wrong by ten (多十少十). 4: similar moves (易混动珠). */
  option: number
  multiSort: number
  /** Only for 多十少十. 1: borrows (多十). 2: carries (少十). */
  pattern: number
  /** Number of operands. Only for 易混动珠, like `type` and `group`. */
  strokeCount: number
  /** 1: moves that look similar (相同). 2: moves whose values add up to ten (互补). */
  type: number
  /** Codes of the selected formula combinations. */
  group: number[]
}

/**
 * 多十少十 practises a common mistake: the answer is ten too large or too small, because the child forgot a borrow or
 * carry.
 */
const isTensMistake = ({ option }: ErrorProneChoices) => option === 3
/** 易混动珠 practises bead moves that are easily confused. */
const isConfusableMoves = ({ option }: ErrorProneChoices) => option === 4

/**
 * Combinations of two formula groups. The first six are for similar moves (相同), the last two for complementary moves
 * (互补).
 */
const combinationLabels = ['5的组合、6-9的组合', '5的组合、10的组合', '10的组合、6-9的组合', '5的分解、6-9的分解', '5的分解、10的分解', '10的分解、6-9的分解', '10的组合', '10的分解']
const getCombinations = ({ type }: ErrorProneChoices) => createNumberedOptions(...combinationLabels).filter(({ value }) => type === 1 ? Number(value) <= 6 : Number(value) > 6)

/**
 * Default maximum length of the operands, for each `option`. In the student edition, the user can't choose a smaller
 * maximum.
 */
const defaultMaxLengths: Record<number, number> = { 1: 3, 2: 4, 3: 2 }
/** For each `option`, the operand count that is set when a teacher selects this option. */
const defaultTeacherCounts: Record<number, DigitCounts> = { 1: { digit3: 1 }, 2: { digit3: 0 }, 3: { digit2: 2 } }

/**
 * Creates the question family 易错易混: chains that children often solve incorrectly, because a carry or borrow is
 * forgotten or similar bead moves are confused.
 */
export function createErrorProneChainFamily(isTeacher: boolean): QuestionFamily<ErrorProneChoices> {
  const getMinCount = (choices: ErrorProneChoices) => isTeacher && !isTensMistake(choices) ? 0 : 1
  return {
    name: '易错易混',
    initial: () => ({
      option: 1,
      mindigits: 1,
      maxdigits: 3,
      multiSort: 2,
      pattern: 1,
      strokeCount: 2,
      type: 1,
      group: [],
      digits: createDigitCounts(1, { digit1: 3, digit2: 2 }),
      strokes: 6,
      ...isTeacher && { multiSort: 1, digits: createDigitCounts(1, { digit3: 0 }), strokes: 2 },
    }),
    fields: [
      { at: 'option', kind: 'choice', options: createNumberedOptions('连续进位', '连续退位', '多十少十', '易混动珠') },
      { when: choices => !isConfusableMoves(choices), fields: [
        { at: 'pattern', row: '题型', kind: 'choice', options: createNumberedOptions('多十', '少十'), when: isTensMistake },
        { ...minLengthField, max: ({ maxdigits }) => isTeacher ? minLengthField.max : maxdigits, apart: true },
        { ...maxLengthField, min: ({ option }) => isTeacher ? 1 : defaultMaxLengths[option] },
        ...isTeacher ? [...createCountFieldPerLength({ min: getMinCount }), operandCountField] : [operandCountField, ...createCountFieldPerLength({ min: getMinCount })],
        { ...sortOrderField, when: choices => !isTeacher && !isTensMistake(choices) },
      ] },
      { when: isConfusableMoves, fields: [
        { at: 'strokeCount', row: '笔数', kind: 'choice', options: createOptions([2, '2笔'], [3, '3笔']), apart: true },
        { at: 'type', row: '类型', kind: 'choice', options: createNumberedOptions('相同', '互补') },
        { at: 'group', row: '组合', kind: 'several', options: getCombinations, when: ({ strokeCount }) => strokeCount === 2 },
      ] },
    ],
    correctChoices: (choices, changed) => {
      if (changed === 'option' && !isConfusableMoves(choices)) {
        choices.maxdigits = defaultMaxLengths[choices.option]
        if (isTeacher)
          Object.assign(choices.digits, defaultTeacherCounts[choices.option])
        if (isTeacher && isTensMistake(choices))
          choices.mindigits = 2
      }
      if (changed === 'strokeCount' || changed === 'type')
        choices.group = choices.strokeCount === 3 ? sample(getCombinations(choices).map(({ value }) => Number(value)), 2) : []
      correctOperandLengths(choices, changed, { maxDifference: isTensMistake(choices) ? 2 : 4, minCount: getMinCount(choices) })
    },
    refusal: (choices) => {
      const { option, pattern, strokes, maxdigits, multiSort, group } = choices
      if (isConfusableMoves(choices))
        return !group.length && '请选择组合'
      if (!strokes)
        return noOperandsMessage
      const hasBorrows = isTensMistake(choices) ? pattern === 1 : option === 2
      // A borrow needs a total of at least 10. With one-digit operands, this takes two additions first.
      const minOperands = hasBorrows && maxdigits === 1 ? 3 : 2
      if (strokes < minOperands)
        return tooFewOperandsMessage(hasBorrows ? '退位' : '进位', minOperands)
      // In ascending order (3), shorter operands give a total that is too small for a borrow. So a borrow needs two
      // operands of the same length, or three operands with one digit.
      return option === 2 && multiSort === 3 && hasDifferentLengths(choices) && getCountPerLength(choices).every(([length, count]) => count < (length === 1 ? 3 : 2)) && noSubtractionInOrderMessage
    },
    request: choices => isConfusableMoves(choices)
      ? createGenerationRequest('easyMixBeadsApi', { strokes_num: choices.strokeCount, type: choices.type, groups_and: choices.group })
      : createGenerationRequest('easyWrongMixApi', {
          ...createOperandLengthRequest(choices),
          ...isTensMistake(choices) && { many_less_ten: choices.pattern },
          question_type: choices.option,
          sort: choices.multiSort,
          basic_advanced: false,
        }),
  }
}
