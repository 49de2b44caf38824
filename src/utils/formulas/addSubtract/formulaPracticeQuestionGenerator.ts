/** Generates add-subtract questions that practise one formula. All other moves were taught before this formula. */
import type { DraftRules, PracticeSettings } from './draftRules'
import type { AddSubtractRequest } from './operandSettings'
import type { QuestionDraft } from './questionDraft'
import type { QuestionGenerator } from './searchValidQuestion'
import { sumBy } from 'es-toolkit'
import { chooseLargePracticeDigit, choosePracticeDigit } from './choosePracticeDigit'
import { choosePracticeSign } from './choosePracticeSign'
import { getDraftRules } from './draftRules'
import { generateOperand } from './generateOperand'
import { getMinFirstDigit } from './minFirstDigit'
import { checkEachDigitForFormula, getPracticeRequirements } from './practiceRequirements'
import { addOperand, getDraftTotal, isDraftComplete } from './questionDraft'

/** How many attempts are made to generate a valid operand. Then the whole draft is rejected. */
const maxAttempts = 100

export function createFormulaPracticeQuestionGenerator(settings: PracticeSettings): QuestionGenerator {
  return {
    minTotal: getPracticeRequirements(settings.allowedMoves.mainFormulas).minTotal,
    completeDraft: draft => completeDraft(getDraftRules(settings, draft), draft),
  }
}

/** Adds all operands to the draft. Returns whether the result is a valid question. */
function completeDraft(rules: DraftRules, draft: QuestionDraft): boolean {
  while (!isDraftComplete(draft)) {
    const mustHaveUsedFormula = draft.strokes.length === rules.maxOperandsBeforeUse
    if (mustHaveUsedFormula && !usesFormulaOftenEnough(rules, draft))
      return false
    const operand = generateValidOperand(rules, draft)
    if (operand === undefined)
      return false
    const formulaUses = checkEachDigitForFormula(rules.allowedMoves.mainFormulas, getDraftTotal(draft), operand)
    addOperand(draft, operand, formulaUses)
  }
  return getDraftTotal(draft) > 0 && usesFormulaOftenEnough(rules, draft)
}

function usesFormulaOftenEnough({ firstCountedStroke, minUses }: DraftRules, { strokes }: QuestionDraft): boolean {
  const uses = sumBy(strokes.slice(firstCountedStroke), stroke => stroke.displayCount)
  return uses >= minUses
}

/** Generates the next operand, negative if it is subtracted. Returns undefined if all attempts fail. */
function generateValidOperand(rules: DraftRules, draft: QuestionDraft): number | undefined {
  const { allowedMoves, request } = rules
  const minFirstDigit = getMinFirstDigit(allowedMoves.mainFormulas, request, draft)
  const needsLargeDigit = minFirstDigit !== undefined
  for (let attempt = 0; attempt < maxAttempts; attempt++) {
    const operand = generateOperand(draft, {
      sign: needsLargeDigit ? 1 : choosePracticeSign(allowedMoves, draft, attempt),
      chooseDigit: position => needsLargeDigit && position.isFirstDigit
        ? chooseLargePracticeDigit(rules, draft, position, minFirstDigit)
        : choosePracticeDigit(rules, draft, position),
      canStartWithZero: false,
    })
    if (operand !== undefined && isSmallEnough(request, draft, operand))
      return operand
  }
  return undefined
}

/** Returns false if the first operand must be the largest, but this operand is larger. */
function isSmallEnough({ largestFirst }: AddSubtractRequest, { strokes: [firstStroke] }: QuestionDraft, operand: number): boolean {
  return !largestFirst || !firstStroke || Math.abs(operand) <= firstStroke.num
}
