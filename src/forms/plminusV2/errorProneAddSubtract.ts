import type { Option } from '../form'
import type { QuestionType } from '../questionTypeForm'
import type { OperandDigitCountChoices } from './operandDigitCounts'
import type { DigitCounts } from '@/config/dataConfig/generatorSettings'
import { createQuestionRequest } from '@/config/service/generationCalls'
import { createEqualDigitCounts } from '@/utils/questions/digitCounts'
import { sample } from '@/utils/random'
import { createTooFewOperandsMessage, noOperandsMessage } from '../modesAndMessages'
import { createNumberedOptions, createOptions } from '../options'
import { ascendingOrder, noSubtractionInOrderMessage, sortOrderField } from './addSubtractTypeAndOrder'
import { correctOperandDigitCounts, countOperandsByDigitCount, createOperandCountFields, createOperandRequestFields, hasDifferentDigitCounts, maxDigitCountField, minDigitCountField, operandCountField } from './operandDigitCounts'

interface ErrorProneChoices extends OperandDigitCountChoices {
  /** One of `errorProneOptions`. */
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

/**
 * 连续进位, 连续退位, 多十少十 and 易混动珠. 多十少十 practises a common mistake: a child who forgets a borrow or a carry gets
 * ten too many or ten too few. 易混动珠 practises bead moves that are easily confused.
 */
const errorProneOptions = { manyCarries: 1, manyBorrows: 2, forgottenCarryOrBorrow: 3, confusableMoves: 4 }

const isForgottenCarryOrBorrow = ({ option }: ErrorProneChoices) => option === errorProneOptions.forgottenCarryOrBorrow
const hasConfusableMoves = ({ option }: ErrorProneChoices) => option === errorProneOptions.confusableMoves
const hasCarriesOrBorrows = (choices: ErrorProneChoices) => !hasConfusableMoves(choices)

/**
 * Default values of all options except 易混动珠. In the student edition, `maxDigitCount` is also the minimum of
 * `maxdigits`. `teacherOperandCounts` is set when a teacher selects the option.
 */
const optionDefaults: Record<number, { maxDigitCount: number, teacherOperandCounts: DigitCounts }> = {
  [errorProneOptions.manyCarries]: { maxDigitCount: 3, teacherOperandCounts: { digit3: 1 } },
  [errorProneOptions.manyBorrows]: { maxDigitCount: 4, teacherOperandCounts: { digit3: 0 } },
  [errorProneOptions.forgottenCarryOrBorrow]: { maxDigitCount: 2, teacherOperandCounts: { digit2: 2 } },
}

const similarMoves = ['5的组合、6-9的组合', '5的组合、10的组合', '10的组合、6-9的组合', '5的分解、6-9的分解', '5的分解、10的分解', '10的分解、6-9的分解']
const complementaryMoves = ['10的组合', '10的分解']
/** Formula groups whose moves are easily confused. */
const combinations = createNumberedOptions(...similarMoves, ...complementaryMoves)

function getCombinations({ type }: ErrorProneChoices): Option[] {
  return type === 1 ? combinations.slice(0, similarMoves.length) : combinations.slice(similarMoves.length)
}

/** With 3 operands, the user can't select combinations, so this function selects two random ones. */
function getDefaultCombinations(choices: ErrorProneChoices): number[] {
  const codes = getCombinations(choices).map(({ value }) => Number(value))
  return choices.strokeCount === 3 ? sample(codes, 2) : []
}

/**
 * Returns whether ascending order makes all borrows impossible. In this order, the operands with fewer digits come
 * first, and their total is too small for a borrow. So a borrow needs two operands with the same number of digits, or
 * three operands with one digit.
 */
function hasNoBorrowInAscendingOrder(choices: ErrorProneChoices): boolean {
  const hasNoBorrow = ([digitCount, operandCount]: readonly [number, number]) => operandCount < (digitCount === 1 ? 3 : 2)
  return hasDifferentDigitCounts(choices) && countOperandsByDigitCount(choices).every(hasNoBorrow)
}

/** Returns an error message if no combination is selected, or if the operands allow no carries or borrows. */
function findError(choices: ErrorProneChoices): string | undefined {
  const { option, pattern, strokes, maxdigits, multiSort, group } = choices
  if (hasConfusableMoves(choices))
    return group.length ? undefined : '请选择组合'
  if (!strokes)
    return noOperandsMessage
  const hasManyBorrows = option === errorProneOptions.manyBorrows
  const hasBorrows = isForgottenCarryOrBorrow(choices) ? pattern === 1 : hasManyBorrows
  // A borrow needs a total of at least 10. If all operands have one digit, only two of them together can reach 10.
  const minOperands = hasBorrows && maxdigits === 1 ? 3 : 2
  if (strokes < minOperands)
    return createTooFewOperandsMessage(hasBorrows ? '退位' : '进位', minOperands)
  if (hasManyBorrows && multiSort === ascendingOrder && hasNoBorrowInAscendingOrder(choices))
    return noSubtractionInOrderMessage
}

function createRequest(choices: ErrorProneChoices) {
  const { strokeCount, type, group } = choices
  if (hasConfusableMoves(choices))
    return createQuestionRequest('easyMixBeadsApi', { strokes_num: strokeCount, type, groups_and: group })
  return createQuestionRequest('easyWrongMixApi', {
    ...createOperandRequestFields(choices),
    ...isForgottenCarryOrBorrow(choices) && { many_less_ten: choices.pattern },
    question_type: choices.option,
    sort: choices.multiSort,
    basic_advanced: false,
  })
}

/**
 * Creates the question type 易错易混: add-subtract questions that children often answer incorrectly, because they forget a
 * carry or a borrow, or confuse similar bead moves.
 */
export function createErrorProneAddSubtractQuestionType(isTeacher: boolean): QuestionType<ErrorProneChoices> {
  const getMinCount = (choices: ErrorProneChoices) => isTeacher && !isForgottenCarryOrBorrow(choices) ? 0 : 1
  const countFields = createOperandCountFields({ min: getMinCount })
  return {
    name: '易错易混',
    initial: () => ({
      option: errorProneOptions.manyCarries,
      mindigits: 1,
      maxdigits: 3,
      multiSort: isTeacher ? 1 : 2,
      pattern: 1,
      strokeCount: 2,
      type: 1,
      group: [],
      digits: createEqualDigitCounts(1, isTeacher ? { digit3: 0 } : { digit1: 3, digit2: 2 }),
      strokes: isTeacher ? 2 : 6,
    }),
    fields: [
      { at: 'option', kind: 'choice', options: createNumberedOptions('连续进位', '连续退位', '多十少十', '易混动珠') },
      { when: hasCarriesOrBorrows, fields: [
        { at: 'pattern', row: '题型', kind: 'choice', options: createNumberedOptions('多十', '少十'), when: isForgottenCarryOrBorrow },
        { ...minDigitCountField, max: ({ maxdigits }) => isTeacher ? minDigitCountField.max : maxdigits, apart: true },
        { ...maxDigitCountField, min: ({ option }) => isTeacher ? 1 : optionDefaults[option].maxDigitCount },
        ...isTeacher ? [...countFields, operandCountField] : [operandCountField, ...countFields],
        { ...sortOrderField, when: choices => !isTeacher && !isForgottenCarryOrBorrow(choices) },
      ] },
      { when: hasConfusableMoves, fields: [
        { at: 'strokeCount', row: '笔数', kind: 'choice', options: createOptions([2, '2笔'], [3, '3笔']), apart: true },
        { at: 'type', row: '类型', kind: 'choice', options: createNumberedOptions('相同', '互补') },
        { at: 'group', row: '组合', kind: 'several', options: getCombinations, when: ({ strokeCount }) => strokeCount === 2 },
      ] },
    ],
    correctChoices: (choices, changed) => {
      if (changed === 'option' && hasCarriesOrBorrows(choices)) {
        const { maxDigitCount, teacherOperandCounts } = optionDefaults[choices.option]
        choices.maxdigits = maxDigitCount
        if (isTeacher)
          Object.assign(choices.digits, teacherOperandCounts)
        if (isTeacher && isForgottenCarryOrBorrow(choices))
          choices.mindigits = 2
      }
      if (changed === 'strokeCount' || changed === 'type')
        choices.group = getDefaultCombinations(choices)
      const maxDifference = isForgottenCarryOrBorrow(choices) ? 2 : 4
      correctOperandDigitCounts(choices, changed, { maxDifference, minCount: getMinCount(choices) })
    },
    refusal: findError,
    request: createRequest,
  }
}
