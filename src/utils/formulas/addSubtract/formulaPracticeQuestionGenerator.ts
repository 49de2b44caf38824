/** Generates add-subtract questions that practise one formula. All other moves were taught before this formula. */
import type { FormulaRule } from '../formulaRule'
import type { DraftRules, PracticeSettings } from './draftRules'
import type { StrokeData } from './operandSettings'
import type { QuestionDraft } from './questionDraft'
import type { QuestionGenerator } from './searchValidQuestion'
import { sumBy } from 'es-toolkit'
import { splitIntoDigitMoves } from '../abacusDigits'
import { isMoveOfFormula } from '../formulaRule'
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
    const mustHaveUsedFormula = draft.strokes.length === rules.maxOperandsBeforeUse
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
  const practisedFormula = rules.allowedMoves.mainFormulas
  const minFirstDigit = getMinFirstDigit(practisedFormula, rules.request, draft)
  for (let attempt = 0; attempt < maxAttempts; attempt++) {
    const stroke = minFirstDigit === undefined
      ? generateRandomOperand(rules, draft, attempt)
      : generateLargeOperand(rules, draft, minFirstDigit)
    if (stroke && isSmallEnough(rules, draft, stroke))
      return addFormulaUses(stroke, practisedFormula)
  }
  return undefined
}

function generateRandomOperand(rules: DraftRules, draft: QuestionDraft, attempt: number): StrokeData | undefined {
  return generateOperand(draft, {
    sign: choosePracticeSign(rules.allowedMoves, draft, attempt),
    chooseDigit: position => choosePracticeDigit(rules, draft, position),
    canStartWithZero: false,
  })
}

/** Generates an operand that is added. If possible, its first digit is at least `minFirstDigit`. */
function generateLargeOperand(rules: DraftRules, draft: QuestionDraft, minFirstDigit: number): StrokeData | undefined {
  return generateOperand(draft, {
    sign: 1,
    chooseDigit: position => position.isFirstDigit
      ? chooseLargePracticeDigit(rules, draft, position, minFirstDigit)
      : choosePracticeDigit(rules, draft, position),
    canStartWithZero: false,
  })
}

/** Returns the operand together with the information which of its digits use the practised formula. */
function addFormulaUses(stroke: StrokeData, practisedFormula: FormulaRule): StrokeData {
  const previousTotal = stroke.result - stroke.num
  const formulaUses = splitIntoDigitMoves(previousTotal, stroke.num)
    .map(({ value, rodDigit, leftDigit }) => isMoveOfFormula(practisedFormula, value, rodDigit, leftDigit))
  return {
    ...stroke,
    displayDigit: formulaUses.lastIndexOf(true),
    displayCount: formulaUses.filter(isUsed => isUsed).length,
  }
}

/** Returns false if the first operand must be the largest, but this operand is larger. */
function isSmallEnough({ request }: DraftRules, { strokes: [firstStroke] }: QuestionDraft, stroke: StrokeData): boolean {
  return !request.largestFirst || !firstStroke || Math.abs(stroke.num) <= firstStroke.num
}
