/*
 * Describes a question type in which small divisions are missing one number. `withRemainder` picks
 * the name and the API, and `teacher` only decides whether 听珠算 is left out of the modes.
 */
import type { Family } from '../families'
import { ask } from '@/config/service/generationCalls'
import { listed, numbers, oneToNine, tables } from '../options'

interface Fill { formulas: string[], fill: ('bcs' | 'cs' | 's')[] }

/** The times tables backwards, with one of the numbers to be filled in. */
export function fill(teacher: boolean, withRemainder: boolean): Family<Fill> {
  return {
    name: withRemainder ? '有余填空' : '九九填空',
    initial: () => ({ formulas: oneToNine, fill: ['bcs', 'cs', 's'] }),
    fields: [
      { at: 'formulas', row: '口诀', ...tables },
      { at: 'fill', row: '填空', kind: 'several', options: listed(['bcs', '填被除数'], ['cs', '填除数'], ['s', '填商']), all: ['bcs'], keepsOne: true },
    ],
    // Only 1 as the sole digit is refused: ['1', '2'] joins to '1,2' and passes.
    refusal: ({ formulas }) => withRemainder && formulas.join() === '1' && '除以1没有余数，请再选一个数字',
    request: ({ formulas, fill }) => ask(withRemainder ? 'fillInRemainderApi' : 'jiujiuFillGapApi', { counting_options: numbers(formulas), filling_options: fill }),
    questions: () => ({ modes: teacher ? ['看心算', '看珠算'] : ['看心算', '看珠算', '听珠算'] }),
  }
}
