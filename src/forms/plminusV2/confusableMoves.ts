/** The option 易混动珠 of the question type 易错易混: add-subtract questions with bead moves that are easily confused. */
import type { Field, Option } from '../fieldTypes'
import type { QuestionRequest } from '@/config/service/generationCalls'
import { createQuestionRequest } from '@/config/service/generationCalls'
import { pickRandomItems } from '@/utils/random'
import { createNumberedOptions, createOptions } from '../options'

export interface ConfusableMovesChoices {
  /** Number of operands: 2 or 3. */
  strokeCount: number
  /** 1 (相同): moves that look similar. 2 (互补): moves whose values add up to ten. */
  type: number
  /** Codes of the selected formula combinations. */
  group: number[]
}

const similarMoves = createNumberedOptions('5的组合、6-9的组合', '5的组合、10的组合', '10的组合、6-9的组合', '5的分解、6-9的分解', '5的分解、10的分解', '10的分解、6-9的分解')
const complementaryMoves = createOptions([7, '10的组合'], [8, '10的分解'])

const getCombinations = ({ type }: ConfusableMovesChoices): Option[] => type === 1 ? similarMoves : complementaryMoves

export const confusableMovesFields: Field<ConfusableMovesChoices>[] = [
  { path: 'strokeCount', row: '笔数', kind: 'choice', options: createOptions([2, '2笔'], [3, '3笔']), apart: true },
  { path: 'type', row: '类型', kind: 'choice', options: createNumberedOptions('相同', '互补') },
  { path: 'group', row: '组合', kind: 'several', options: getCombinations, when: ({ strokeCount }) => strokeCount === 2 },
]

/** With 3 operands, the user can't select combinations, so this function selects two random ones. */
function getDefaultCombinations(choices: ConfusableMovesChoices): number[] {
  if (choices.strokeCount !== 3)
    return []
  const codes = getCombinations(choices).map(({ value }) => Number(value))
  return pickRandomItems(codes, 2)
}

/** Resets the combinations when the number of operands or the type of the moves changes. */
export function adjustConfusableMovesChoices(choices: ConfusableMovesChoices, changedPath: string): void {
  if (changedPath === 'strokeCount' || changedPath === 'type')
    choices.group = getDefaultCombinations(choices)
}

export function findConfusableMovesError({ group }: ConfusableMovesChoices): string | undefined {
  return group.length ? undefined : '请选择组合'
}

export function createConfusableMovesRequest({ strokeCount, type, group }: ConfusableMovesChoices): QuestionRequest<'easyMixBeadsApi'> {
  return createQuestionRequest('easyMixBeadsApi', { strokes_num: strokeCount, type, groups_and: group })
}
