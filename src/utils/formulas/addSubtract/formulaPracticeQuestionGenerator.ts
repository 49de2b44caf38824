/** Generates add-subtract questions that practise one formula. All other moves were taught before this formula. */
import type { DraftRules, PracticeSettings } from './draftRules'
import type { StrokeData } from './operandSettings'
import type { DigitPosition } from './possibleDigits'
import type { QuestionDraft } from './questionDraft'
import type { QuestionGenerator } from './searchValidQuestion'
import { sumBy } from 'es-toolkit'
import { chooseLargePracticeDigit, choosePracticeDigit } from './choosePracticeDigit'
import { choosePracticeSign } from './choosePracticeSign'
import { getDraftRules } from './draftRules'
import { generateOperand } from './generateOperand'
import { getMinFirstDigit } from './minFirstDigit'
import { getPracticeRequirements } from './practiceRequirements'
import { getDraftTotal, isDraftComplete } from './questionDraft'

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
    const mustHaveUsedFormula = draft.strokes.length >= rules.maxOperandsBeforeUse
    if (mustHaveUsedFormula && !usesFormulaOftenEnough(rules, draft))
      return false
    const stroke = generateValidOperand(rules, draft)
    if (!stroke)
      return false
    draft.strokes.push(stroke)
  }
  return getDraftTotal(draft) > 0 && usesFormulaOftenEnough(rules, draft)
}

function usesFormulaOftenEnough({ firstCountedStroke, minUses }: DraftRules, { strokes }: QuestionDraft): boolean {
  const uses = sumBy(strokes.slice(firstCountedStroke), stroke => stroke.displayCount)
  return uses >= minUses
}

function generateValidOperand(rules: DraftRules, draft: QuestionDraft): StrokeData | undefined {
  const minFirstDigit = getMinFirstDigit(rules.allowedMoves.mainFormulas, rules.request, draft)
  for (let attempt = 0; attempt < maxAttempts; attempt++) {
    const stroke = minFirstDigit === undefined
      ? generateRandomOperand(rules, draft, attempt)
      : generateLargeOperand(rules, draft, minFirstDigit)
    if (stroke && isSmallEnough(rules, draft, stroke))
      return stroke
  }
  return undefined
}

function generateRandomOperand(rules: DraftRules, draft: QuestionDraft, attempt: number): StrokeData | undefined {
  const { allowedMoves } = rules
  const sign = choosePracticeSign(allowedMoves, draft, attempt)
  return generateOperand(draft, sign, position => choosePracticeDigit(rules, draft, position), allowedMoves.mainFormulas)
}

/** Generates an operand that is added. If possible, its first digit is at least `minFirstDigit`. */
function generateLargeOperand(rules: DraftRules, draft: QuestionDraft, minFirstDigit: number): StrokeData | undefined {
  const chooseDigit = (position: DigitPosition) => position.isFirstDigit
    ? chooseLargePracticeDigit(rules, draft, position, minFirstDigit)
    : choosePracticeDigit(rules, draft, position)
  return generateOperand(draft, 1, chooseDigit, rules.allowedMoves.mainFormulas)
}

/** Returns false if the first operand must be the largest, but this operand is larger. */
function isSmallEnough({ request }: DraftRules, { strokes: [firstStroke] }: QuestionDraft, stroke: StrokeData): boolean {
  return !request.largestFirst || !firstStroke || Math.abs(stroke.num) <= firstStroke.num
}
