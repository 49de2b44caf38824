/** Products of the times table, and those that are put together from two of them. */
import type { Family } from '../families'
import { ask } from '@/config/service/generationCalls'
import { counted, listed, numbers, oneToNine, tables } from '../options'

interface TimesTable { formulas: string[], fill: boolean, fillTypes: string[] }

/**
 * `fillTypes` is sent even while `fill` is off and its field is hidden, so the service has to go
 * by `isFill`.
 */
export function timesTable(teacher: boolean): Family<TimesTable> {
  return {
    name: '九九口诀',
    initial: () => ({ formulas: oneToNine, fill: true, fillTypes: ['multiplier', 'multiplicand', 'product'] }),
    fields: [
      { at: 'formulas', row: '口诀', ...tables },
      { at: 'fill', row: '填空', kind: 'switch', off: '否', on: '是' },
      { at: 'fillTypes', kind: 'several', options: listed(['multiplier', '乘数一'], ['multiplicand', '乘数二'], ['product', '积']), keepsOne: true, when: ({ fill }) => fill },
    ],
    request: ({ formulas, fill, fillTypes }) => ask('jiujiuFormulaApi', { formula: numbers(formulas), isFill: fill, fillValue: fillTypes }),
    // Only the teacher's side names its modes; the other side returns an empty object and sets
    // nothing here.
    questions: () => teacher ? { modes: ['看心算', '看珠算'] } : {},
  }
}

export const carries: Family<{ multiplier: string[], carry: number }> = {
  name: '1位乘2位',
  initial: () => ({ multiplier: oneToNine, carry: 1 }),
  fields: [
    { at: 'multiplier', row: '乘数2', ...tables },
    { at: 'carry', row: '进位', kind: 'choice', options: counted('进位，进位', '进位，不进位', '不进位，进位', '不进位，不进位', '随机') },
  ],
  // The first three choices of `carry` each name a carry, and 1 times a digit never reaches 10.
  // Only the selection of 1 alone is refused: 1 and 2 together join to "1,2" and pass.
  refusal: ({ multiplier, carry }) => carry < 4 && multiplier.join() === '1' && '乘1没有进位，请再选一个数字',
  request: ({ multiplier, carry }) => ask('oneMultipliTwoApi', { formula: numbers(multiplier), carryType: carry }),
}
