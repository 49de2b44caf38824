/*
 * Describes the question type that drills the subtractions within a division, with two variants
 * chosen by `type`. Each variant shows its own fields and has its own number of subtractions, and
 * `request` turns either into the same call.
 */
import type { Family } from '../families'
import { ask } from '@/config/service/generationCalls'
import { counted, numbers, oneToNine, tables } from '../options'
import { length } from './common'

interface Staggered { type: number, strokes: number, formulas: string[], cDigit: number, cStrokes: number }

/** A division as the subtractions that it consists of; what remains is the answer. */
export const staggered: Family<Staggered> = {
  name: '错位相减',
  staggered: true,
  unwritten: true,
  // Both variants get values at once, so switching `type` never reveals an empty field.
  initial: () => ({ type: 1, strokes: 3, formulas: oneToNine, cDigit: 2, cStrokes: 3 }),
  fields: [
    { at: 'type', row: '题型', kind: 'choice', options: counted('九九口诀错位减', '错位减综合') },
    { when: ({ type }) => type === 1, fields: [
      { at: 'strokes', label: '笔数', kind: 'number', min: 1, max: 50 },
      { at: 'formulas', row: '口诀', ...tables },
    ] },
    { when: ({ type }) => type === 2, fields: [
      { at: 'cDigit', row: '选项', label: '位数', ...length, max: 50 },
      { at: 'cStrokes', label: '笔数', after: '笔', kind: 'number', min: 1, max: 50 },
    ] },
  ],
  // Only `line_count` depends on the variant: type 2 with `cStrokes` 5 sends 5. `cs_count` and
  // `cs_list` are both sent each time, even though only one of them is visible in the form.
  request: ({ type, strokes, formulas, cDigit, cStrokes }) =>
    ask('dislocationMinusApi', { model: type, line_count: type === 1 ? strokes : cStrokes, cs_count: cDigit, cs_list: numbers(formulas) }),
  // Subtractions below each other always stand upright.
  questions: () => ({ layouts: [] }),
}
