import type { QuestionType } from '../questionTypeForm'
import type { OperandDigitCountChoices } from './operandDigitCounts'
import type { DigitCounts } from '@/config/dataConfig/generatorSettings'
import { createQuestionRequest } from '@/config/service/generationCalls'
import { createEqualDigitCounts } from '@/utils/questions/digitCounts'
import { sample } from '@/utils/random'
import { createTooFewOperandsMessage, noOperandsMessage } from '../modesAndMessages'
import { createNumberedOptions, createOptions } from '../options'
import { noSubtractionInOrderMessage, sortOrderField } from './addSubtractTypeAndOrder'
import { correctOperandDigitCounts, countOperandsByDigitCount, createOperandCountFields, createOperandRequestFields, hasDifferentDigitCounts, maxDigitCountField, minDigitCountField, operandCountField } from './operandDigitCounts'

interface ErrorProneChoices extends OperandDigitCountChoices {
  /**
   * 1 (连续进位): many carries. 2 (连续退位): many borrows. 3 (多十少十): carries or borrows that children often forget.
   * 4 (易混动珠): bead moves that children often confuse.
   */
  option: number
  multiSort: number
  /** Only for 多十少十. 1 (多十): borrows. 2 (少十): carries. */
  pattern: number
  /** Number of operands. Only for 易混动珠, like `type` and `group`. */
  strokeCount: number
  /** 1 (相同): moves that look similar. 2 (互补): moves whose values add up to ten. */
  type: number
  /** Codes of the selected formula combinations. */
  group: number[]
}

/** 多十少十 practises a common mistake: a child who forgets a borrow or a carry gets ten too many or ten too few. */
const isForgottenCarryOrBorrow = ({ option }: ErrorProneChoices) => option === 3
/** 易混动珠 practises bead moves that are easily confused. */
const hasConfusableMoves = ({ option }: ErrorProneChoices) => option === 4

/** Formula groups whose moves are easily confused. The first six are for 相同 (similar moves), the last two for 互补. */
const combinationLabels = ['5的组合、6-9的组合', '5的组合、10的组合', '10的组合、6-9的组合', '5的分解、6-9的分解', '5的分解、10的分解', '10的分解、6-9的分解', '10的组合', '10的分解']
const getCombinations = ({ type }: ErrorProneChoices) => createNumberedOptions(...combinationLabels).filter(({ value }) => type === 1 ? Number(value) <= 6 : Number(value) > 6)

/** For each `option`, the default value of `maxdigits`. In the student edition, this is also its minimum. */
const defaultMaxDigitCounts: Record<number, number> = { 1: 3, 2: 4, 3: 2 }
/** For each `option`, the number of operands that is set when a teacher selects this option. */
const defaultTeacherOperandCounts: Record<number, DigitCounts> = { 1: { digit3: 1 }, 2: { digit3: 0 }, 3: { digit2: 2 } }

/**
 * Creates the question type 易错易混: add-subtract questions that children often answer incorrectly, because they forget a
 * carry or a borrow, or confuse similar bead moves.
 */
export function createErrorProneAddSubtractQuestionType(isTeacher: boolean): QuestionType<ErrorProneChoices> {
  const getMinCount = (choices: ErrorProneChoices) => isTeacher && !isForgottenCarryOrBorrow(choices) ? 0 : 1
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
      digits: createEqualDigitCounts(1, { digit1: 3, digit2: 2 }),
      strokes: 6,
      ...isTeacher && { multiSort: 1, digits: createEqualDigitCounts(1, { digit3: 0 }), strokes: 2 },
    }),
    fields: [
      { at: 'option', kind: 'choice', options: createNumberedOptions('连续进位', '连续退位', '多十少十', '易混动珠') },
      { when: choices => !hasConfusableMoves(choices), fields: [
        { at: 'pattern', row: '题型', kind: 'choice', options: createNumberedOptions('多十', '少十'), when: isForgottenCarryOrBorrow },
        { ...minDigitCountField, max: ({ maxdigits }) => isTeacher ? minDigitCountField.max : maxdigits, apart: true },
        { ...maxDigitCountField, min: ({ option }) => isTeacher ? 1 : defaultMaxDigitCounts[option] },
        ...isTeacher ? [...createOperandCountFields({ min: getMinCount }), operandCountField] : [operandCountField, ...createOperandCountFields({ min: getMinCount })],
        { ...sortOrderField, when: choices => !isTeacher && !isForgottenCarryOrBorrow(choices) },
      ] },
      { when: hasConfusableMoves, fields: [
        { at: 'strokeCount', row: '笔数', kind: 'choice', options: createOptions([2, '2笔'], [3, '3笔']), apart: true },
        { at: 'type', row: '类型', kind: 'choice', options: createNumberedOptions('相同', '互补') },
        { at: 'group', row: '组合', kind: 'several', options: getCombinations, when: ({ strokeCount }) => strokeCount === 2 },
      ] },
    ],
    correctChoices: (choices, changed) => {
      if (changed === 'option' && !hasConfusableMoves(choices)) {
        choices.maxdigits = defaultMaxDigitCounts[choices.option]
        if (isTeacher)
          Object.assign(choices.digits, defaultTeacherOperandCounts[choices.option])
        if (isTeacher && isForgottenCarryOrBorrow(choices))
          choices.mindigits = 2
      }
      if (changed === 'strokeCount' || changed === 'type')
        choices.group = choices.strokeCount === 3 ? sample(getCombinations(choices).map(({ value }) => Number(value)), 2) : []
      correctOperandDigitCounts(choices, changed, { maxDifference: isForgottenCarryOrBorrow(choices) ? 2 : 4, minCount: getMinCount(choices) })
    },
    refusal: (choices) => {
      const { option, pattern, strokes, maxdigits, multiSort, group } = choices
      if (hasConfusableMoves(choices))
        return !group.length && '请选择组合'
      if (!strokes)
        return noOperandsMessage
      const hasBorrows = isForgottenCarryOrBorrow(choices) ? pattern === 1 : option === 2
      // A borrow needs a total of at least 10. If all operands have one digit, only two of them together can reach 10.
      const minOperands = hasBorrows && maxdigits === 1 ? 3 : 2
      if (strokes < minOperands)
        return createTooFewOperandsMessage(hasBorrows ? '退位' : '进位', minOperands)
      // In ascending order (3), the operands with fewer digits come first, and their total is too small for a borrow.
      // So a borrow needs two operands with the same number of digits, or three operands with one digit.
      return option === 2 && multiSort === 3 && hasDifferentDigitCounts(choices) && countOperandsByDigitCount(choices).every(([digitCount, operandCount]) => operandCount < (digitCount === 1 ? 3 : 2)) && noSubtractionInOrderMessage
    },
    request: choices => hasConfusableMoves(choices)
      ? createQuestionRequest('easyMixBeadsApi', { strokes_num: choices.strokeCount, type: choices.type, groups_and: choices.group })
      : createQuestionRequest('easyWrongMixApi', {
          ...createOperandRequestFields(choices),
          ...isForgottenCarryOrBorrow(choices) && { many_less_ten: choices.pattern },
          question_type: choices.option,
          sort: choices.multiSort,
          basic_advanced: false,
        }),
  }
}
