/*
 * Turns the choices for whole-number addition and subtraction into fields, an error check, a
 * request and question properties. `createFormWithQuestionTypes` calls these parts with the same
 * choices object, which it keeps in the record under the key of the question type. The counts in
 * `digits` drive the check, the request and the number of strokes, so all three convert them with
 * `convertDigitCountsToList`.
 */
import type { Field } from '../fieldTypes'
import type { QuestionType } from '../questionTypeForm'
import type { DigitCounts } from '@/config/dataConfig/generatorSettings'
import { sum } from 'es-toolkit'
import { createQuestionRequest } from '@/config/service/generationCalls'
import { convertDigitCountsToList, createEqualOperandCounts, getDigitCountOfEachOperand, possibleDigitCounts } from '@/utils/questions/digitCounts'
import { allTrainingModes, noOperandsMessage } from '../modesAndMessages'
import { createNumberedOptions } from '../options'
import { addSubtractTypeField, findSubtractionError, sortOrderField } from './addSubtractTypeAndOrder'

/**
 * Stored tasks are restored from a record with these property names, so renaming one would lose
 * its value in old tasks.
 */
interface WholeNumberChoices { digits: DigitCounts, mode: number, multiSort: number, multiNum: number, advance: boolean }

/**
 * Creates the question type 均匀题型 or 随机题型: add-subtract questions with whole numbers. `digitDistribution` is 1 if all
 * digits are used equally often, and 2 for random digits.
 */
export function createWholeNumberAddSubtractQuestionType(name: string, digitDistribution: 1 | 2, isTeacher: boolean): QuestionType<WholeNumberChoices> {
  const digitPatternField: Field<WholeNumberChoices> = { path: 'multiNum', label: '多档设数', kind: 'cycle', options: createNumberedOptions('随机设数', '多档同数', '个位为0', '中档为0', '首档后0'), picked: true }
  const difficultyField: Field<WholeNumberChoices> = { path: 'advance', kind: 'switch', off: '基础', on: '进阶' }
  // The field paths are relative to the choices, because `createFormWithQuestionTypes` puts the
  // key of the question type before them.
  return {
    name,
    createChoices: () => isTeacher
      ? { digits: createEqualOperandCounts(0), mode: 4, multiSort: 1, multiNum: 1, advance: false }
      : { digits: createEqualOperandCounts(0, { digit2: 2 }), mode: 1, multiSort: 2, multiNum: 1, advance: false },
    fields: [
      addSubtractTypeField,
      sortOrderField,
      ...isTeacher ? [difficultyField, digitPatternField] : [digitPatternField, difficultyField],
      ...possibleDigitCounts.slice(1).map(digitCount => ({ path: `digits.digit${digitCount}`, label: `${digitCount}位`, after: '笔', kind: 'number', min: 0, max: 200, apart: digitCount === 1 } as const)),
    ],
    // The empty list must be caught first, so that `findSubtractionError` gets at least one
    // operand.
    findError: ({ digits, mode, multiSort }) => {
      const operandDigitCounts = getDigitCountOfEachOperand(convertDigitCountsToList(digits))
      return operandDigitCounts.length ? findSubtractionError(mode, multiSort, operandDigitCounts) : noOperandsMessage
    },
    // `multiNum` is a single choice, but it is sent as a list: choice 3 becomes [3].
    // `createFormWithQuestionTypes` adds the number of questions.
    request: ({ digits, mode, multiSort, multiNum, advance }) => createQuestionRequest('comprehensiveApi', {
      uniform_random: digitDistribution,
      question_type: mode,
      sort: multiSort,
      multiple_gear: [multiNum],
      basic_advanced: advance,
      several: convertDigitCountsToList(digits),
    }),
    // Counts of 3 and 2 give 5 strokes.
    questions: ({ digits }) => ({ modes: allTrainingModes, strokes: sum(convertDigitCountsToList(digits)) }),
  }
}
