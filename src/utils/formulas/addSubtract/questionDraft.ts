/** An add-subtract question, such as 12+5-3, that is still being generated. */
import type { StrokeData, StrokeSetting } from './operandSettings'

export interface QuestionDraft {
  /** The settings of all operands (strokes), also of those that aren't generated yet. */
  readonly strokeSettings: readonly StrokeSetting[]
  /** The operands generated so far. */
  readonly strokes: StrokeData[]
  /**
   * How often each digit was chosen, also for discarded operands. Less used digits are preferred. The index is the digit.
   */
  readonly digitUses: number[]
  /** Number of drafts that were rejected so far. */
  readonly rejectedDrafts: number
}

/** Creates a counter for each digit from 0 to 9. */
const createDigitCounters = (): number[] => [0, 0, 0, 0, 0, 0, 0, 0, 0, 0]

/** Creates a draft without operands. */
export function createDraft(strokeSettings: readonly StrokeSetting[], digitUses = createDigitCounters(), rejectedDrafts = 0): QuestionDraft {
  return { strokeSettings, strokes: [], digitUses, rejectedDrafts }
}

/** Counts the draft as rejected and forgets its digits, so that they don't influence the next draft. */
export function markDraftAsRejected(draft: QuestionDraft): QuestionDraft {
  return { ...draft, digitUses: createDigitCounters(), rejectedDrafts: draft.rejectedDrafts + 1 }
}

export const isDraftComplete = ({ strokes, strokeSettings }: QuestionDraft): boolean => strokes.length === strokeSettings.length

/** Returns the settings of the operand that is generated next. The draft must not be complete. */
export const getNextOperandSettings = ({ strokeSettings, strokes }: QuestionDraft): StrokeSetting => strokeSettings[strokes.length]!

export const getDraftTotal = ({ strokes }: QuestionDraft): number => strokes.at(-1)?.result ?? 0

/**
 * Adds an operand, negative if it is subtracted. `formulaUses` says for each of its digits, from the left, whether the
 * digit uses the practised formula.
 */
export function addOperand(draft: QuestionDraft, num: number, formulaUses: readonly boolean[] = []): void {
  // Copying the settings with a spread would make the search several times slower.
  const { digitsQuantity, type } = getNextOperandSettings(draft)
  draft.strokes.push({
    digitsQuantity,
    type,
    num,
    symb: num < 0 ? -1 : 1,
    result: getDraftTotal(draft) + num,
    displayDigit: formulaUses.lastIndexOf(true),
    displayCount: formulaUses.filter(isUsed => isUsed).length,
  })
}
