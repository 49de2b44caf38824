/** The marks that a running drill leaves in the local storage, for whoever looks on from outside. */
import type { CalcType } from '@/config/drills'

/** Moments of a question; `gap` is the empty screen between two operands of a paced chain. */
export type Moment = 'number' | 'gap' | 'operand' | 'answer' | 'next'
type Flags = Record<string, '1' | ''>
type Moments = Partial<Record<Moment, Flags>>

/** Drills that say the number of each question first; `operand` marks that its operands are shown. */
function announced(operand: string): Moments {
  return {
    number: { question_index: '1', [operand]: '' },
    operand: { [operand]: '1', write_questions: '' },
    next: { question_index: '', [operand]: '1', write_questions: '1' },
  }
}

/** Drills that show one operand after the other at a pace. */
const paced: Moments = {
  gap: { interval: '', number: '1' },
  operand: { interval: '1', number: '1' },
  answer: { number: '1', write_questions: '' },
  next: { interval: '', number: '1', write_questions: '1' },
}

const flashed = announced('number_image')
const single = announced('number')

/** Nobody looks on at a drill that isn't here. */
const flags: Partial<Record<CalcType, Moments>> = {
  lightningcal: { ...flashed, operand: { number_image: '1' }, answer: { write_questions: '' } },
  listenheartcal: flashed,
  watchheartcal: announced('equation'),
  marathon: announced('equation'),
  watchbeadcal: { number: { question_index: '1' }, next: { question_index: '' } },
  timer: single,
  tingshuxieshu: single,
  // The number of the question isn't said.
  tingshubozhu: { ...single, operand: { ...single.operand, question_index: '1' } },
  kanzhuxieshu: { ...single, next: { ...single.next, is_tmax: '' } },
  dbz: paced,
  dsjj: paced,
  twins: { ...paced, next: { interval: '1', number: '', write_questions: '1' } },
}

export const phaseFlags = (drill: CalcType, moment: Moment): Flags => flags[drill]?.[moment] ?? {}

/** All marks that a drill leaves, to be removed before it begins. */
export const flagNames = (drill: CalcType) => [...new Set(Object.values(flags[drill] ?? {}).flatMap(Object.keys))]
