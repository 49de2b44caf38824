/*
 * Joins two separately implemented groups of exercises into one question type. The value of
 * `option` decides which group's fields are shown and which group checks the choices and builds
 * the request. Both groups keep their values in one flat choices object, so switching the option
 * does not by itself discard what was set for the other group.
 */
import type { QuestionType } from '../questionTypeForm'
import type { CarryAndBorrowChoices } from './carriesAndBorrows'
import type { ConfusableMovesChoices } from './confusableMoves'
import { createEqualOperandCounts } from '@/utils/questions/digitCounts'
import { createOptions } from '../options'
import { adjustCarryAndBorrowChoices, carryAndBorrowOptions, createCarryAndBorrowFields, createCarryAndBorrowRequest } from './carriesAndBorrows'
import { findCarryAndBorrowError } from './carryAndBorrowErrors'
import { adjustConfusableMovesChoices, confusableMovesFields, createConfusableMovesRequest, findConfusableMovesError } from './confusableMoves'

/** The option 易混动珠 has its own choices. The other three options share theirs. */
interface ErrorProneChoices extends CarryAndBorrowChoices, ConfusableMovesChoices {}

/**
 * Must differ from the values in `carryAndBorrowOptions`, since `option` alone tells the two
 * groups apart.
 */
const confusableMovesOption = 4
const errorProneOptions = createOptions(
  [carryAndBorrowOptions.manyCarries, '连续进位'],
  [carryAndBorrowOptions.manyBorrows, '连续退位'],
  [carryAndBorrowOptions.forgottenCarryOrBorrow, '多十少十'],
  [confusableMovesOption, '易混动珠'],
)
/**
 * Used by the fields, the check and the request alike, so that these three agree on the active
 * group.
 */
const hasConfusableMoves = ({ option }: ErrorProneChoices) => option === confusableMovesOption

/**
 * Creates the question type 易错易混: add-subtract questions that children often answer incorrectly, because they forget a
 * carry or a borrow, or confuse similar bead moves.
 */
export function createErrorProneAddSubtractQuestionType(isTeacher: boolean): QuestionType<ErrorProneChoices> {
  return {
    name: '易错易混',
    // Fills in the values of both groups at once, so the hidden group is complete as soon as its
    // option is selected. A new object and a new `group` array are made on each call.
    createChoices: () => ({
      option: carryAndBorrowOptions.manyCarries,
      mindigits: 1,
      maxdigits: 3,
      multiSort: isTeacher ? 1 : 2,
      pattern: 1,
      strokeCount: 2,
      type: 1,
      group: [],
      digits: createEqualOperandCounts(1, isTeacher ? { digit3: 0 } : { digit1: 3, digit2: 2 }),
      strokes: isTeacher ? 2 : 6,
    }),
    fields: [
      { path: 'option', kind: 'choice', options: errorProneOptions },
      { when: choices => !hasConfusableMoves(choices), fields: createCarryAndBorrowFields(isTeacher) },
      { when: hasConfusableMoves, fields: confusableMovesFields },
    ],
    // Both adjusters run after a change, whichever option is active. They edit the same object in
    // place, and the second one sees what the first one has changed.
    adjustChoices: (choices, changed) => {
      adjustCarryAndBorrowChoices(choices, changed, isTeacher)
      adjustConfusableMovesChoices(choices, changed)
    },
    // Only the active group is checked, so an empty `group` can't block a question about carries.
    findError: choices => hasConfusableMoves(choices) ? findConfusableMovesError(choices) : findCarryAndBorrowError(choices),
    request: choices => hasConfusableMoves(choices) ? createConfusableMovesRequest(choices) : createCarryAndBorrowRequest(choices),
  }
}
