/**
 * Flags that a running drill writes into local storage, so that other programs can see what the drill displays. This
 * application never reads the flags.
 */
import type { CalcType } from '@/config/drills'

/**
 * Phase of a question. "number": the question number is announced. "gap": pause before an operand. "operand": one
 * operand or the whole question is shown. "answer": the child answers. "next": the next question begins.
 */
export type QuestionPhase = 'number' | 'gap' | 'operand' | 'answer' | 'next'
/** Values by flag name. '1' sets a flag, and '' clears a flag. */
type Flags = Record<string, '1' | ''>
type FlagsByPhase = Partial<Record<QuestionPhase, Flags>>

/** Returns the flags of a drill that announces question numbers. `operandFlag` is set when the operands are shown. */
function createAnnouncedFlags(operandFlag: string): FlagsByPhase {
  return {
    number: { question_index: '1', [operandFlag]: '' },
    operand: { [operandFlag]: '1', write_questions: '' },
    next: { question_index: '', [operandFlag]: '1', write_questions: '1' },
  }
}

/** Flags of the drills that show one operand after another, with a pause before each operand. */
const pacedFlags: FlagsByPhase = {
  gap: { interval: '', number: '1' },
  operand: { interval: '1', number: '1' },
  answer: { number: '1', write_questions: '' },
  next: { interval: '', number: '1', write_questions: '1' },
}

const calculationFlags = createAnnouncedFlags('number_image')
const singleNumberFlags = createAnnouncedFlags('number')

/** A drill that is missing here has no flags. */
const flagsByDrill: Partial<Record<CalcType, FlagsByPhase>> = {
  lightningcal: { ...calculationFlags, operand: { number_image: '1' }, answer: { write_questions: '' } },
  listenheartcal: calculationFlags,
  watchheartcal: createAnnouncedFlags('equation'),
  marathon: createAnnouncedFlags('equation'),
  watchbeadcal: { number: { question_index: '1' }, next: { question_index: '' } },
  timer: singleNumberFlags,
  tingshuxieshu: singleNumberFlags,
  // This drill doesn't announce the question number, so the operand phase sets `question_index`.
  tingshubozhu: { ...singleNumberFlags, operand: { ...singleNumberFlags.operand, question_index: '1' } },
  kanzhuxieshu: { ...singleNumberFlags, next: { ...singleNumberFlags.next, is_tmax: '' } },
  dbz: pacedFlags,
  dsjj: pacedFlags,
  twins: { ...pacedFlags, next: { interval: '1', number: '', write_questions: '1' } },
}

export const getLocalStorageFlags = (drill: CalcType, phase: QuestionPhase): Flags => flagsByDrill[drill]?.[phase] ?? {}

/** Returns the names of all flags of a drill. They are removed before the drill starts. */
export const getLocalStorageFlagNames = (drill: CalcType): string[] => [...new Set(Object.values(flagsByDrill[drill] ?? {}).flatMap(Object.keys))]
