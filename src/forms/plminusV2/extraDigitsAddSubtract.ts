/*
 * Combines questions with added digits and questions made from the user's own numbers in one
 * question type. Both parts work on one flat choices object, and `option` selects whose fields,
 * error check and request apply. They share `mode`, whose code 3 means only subtractions for
 * teachers but mixed questions for students who enter numbers. For this reason `isTeacher` is
 * passed on to the fields and to the error checks.
 */
import type { QuestionType } from '../questionTypeForm'
import type { AddedDigitChoices } from './addedDigits'
import type { EnteredNumbersChoices } from './enteredNumbers'
import { createEqualOperandCounts } from '@/utils/questions/digitCounts'
import { wholeQuestionModes } from '../modesAndMessages'
import { createOptions } from '../options'
import { addedDigitOptions, adjustAddedDigitChoices, createAddedDigitFields, createAddedDigitRequest, findAddedDigitError } from './addedDigits'
import { addSubtractTypes } from './addSubtractTypeAndOrder'
import { createEnteredNumbersFields, createEnteredNumbersRequest, findEnteredNumbersError } from './enteredNumbers'

/** The option 定数循环 has its own choices, except `mode`. The other three options share theirs. */
interface ExtraDigitChoices extends AddedDigitChoices, EnteredNumbersChoices {}

/**
 * Must not equal a value in `addedDigitOptions`, or those questions would be treated as entered
 * numbers.
 */
const enteredNumbersOption = 4
const extraDigitOptions = createOptions(
  [addedDigitOptions.atStart, '首档添数'],
  [addedDigitOptions.atEnd, '尾档添数'],
  [addedDigitOptions.inMiddle, '中间添数'],
  [enteredNumbersOption, '定数循环'],
)
const repeatsEnteredNumbers = ({ option }: ExtraDigitChoices) => option === enteredNumbersOption

/**
 * Creates the question type 扩位提速: each add-subtract question is asked a second time with extra digits, for example 5+7
 * and then 15+17. The option 定数循环 repeats the numbers that the user has entered instead.
 */
export function createExtraDigitsAddSubtractQuestionType(isTeacher: boolean): QuestionType<ExtraDigitChoices> {
  return {
    name: '扩位提速',
    // `array` starts empty, so selecting 定数循环 gives an error until a number is entered. `loop`
    // matters for short input: one number repeated 5 times gives 5 operands, but repeated once it
    // gives 1, which is below the minimum of 2.
    createChoices: () => ({
      option: addedDigitOptions.atStart,
      mindigits: 1,
      maxdigits: isTeacher ? 1 : 3,
      digits: createEqualOperandCounts(1, { digit1: 3 }),
      strokes: 5,
      addNum: 1,
      gradeNum: 2,
      multiSort: 2,
      multiple: false,
      array: [],
      loop: isTeacher ? 5 : 1,
      mode: isTeacher ? addSubtractTypes.onlySubtractions : addSubtractTypes.partlyMixed,
      type: 1,
    }),
    fields: [
      { path: 'option', kind: 'choice', options: extraDigitOptions },
      { when: choices => !repeatsEnteredNumbers(choices), fields: createAddedDigitFields(isTeacher) },
      { when: repeatsEnteredNumbers, fields: createEnteredNumbersFields(isTeacher) },
    ],
    // Runs for changes to the entered numbers too. `previousValue` is passed along so that the
    // adjuster can compare the old value with the new one.
    adjustChoices: (choices, changed, previousValue) => adjustAddedDigitChoices(choices, changed, previousValue, isTeacher),
    findError: choices => repeatsEnteredNumbers(choices) ? findEnteredNumbersError(choices, isTeacher) : findAddedDigitError(choices, isTeacher),
    request: choices => repeatsEnteredNumbers(choices) ? createEnteredNumbersRequest(choices) : createAddedDigitRequest(choices),
    // The result depends on the option as well as the edition, so it has to be computed from the
    // current choices.
    questions: (choices) => {
      if (!repeatsEnteredNumbers(choices))
        return { modes: wholeQuestionModes, twins: false, extended: 'pairs' }
      if (isTeacher)
        return { modes: wholeQuestionModes, twins: false, extended: 'loop' }
      // Students get no `modes` key here, unlike the two cases above.
      return { twins: false, extended: 'loop' }
    },
  }
}
