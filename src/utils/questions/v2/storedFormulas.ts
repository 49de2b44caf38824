/** How 口诀训练 is stored: its choices among the lists that the service reads. */
import type { FormulaPick, FormulasV2Params, FormulaTag, V2GenParams } from '@/config/dataConfig/served'
import { uniq } from 'es-toolkit'
import { carryNames, lessonNames } from '@/config/service/generationCalls'
import { countsOf, lengthsOf } from '../counts'
import { allGroups } from '../exerciseFormulas'
import { formulaGroups } from '../formulaGroups'

/** What a tick stands for, each with its group. A group that is ticked within 综合口诀 or a carry stands for its formulas. */
function formulasOf({ parentName, parentLabel, label }: FormulaTag, groups: readonly FormulaPick[]) {
  if (parentName !== allGroups && !(parentLabel in carryNames))
    return [{ group: parentLabel, label }]
  if (label in carryNames)
    return [{ group: label, label }]
  const formulas = groups.find(group => group.label[0] === label)?.group ?? []
  return [...formulas.map(formula => ({ group: label, label: formula.label })), ...parentLabel in carryNames ? [{ group: parentLabel, label: parentLabel }] : []]
}

/** The ticked formulas, in the lists of the request. */
function lists(tags: readonly FormulaTag[], groups: readonly FormulaPick[]) {
  const ticked = tags.flatMap(tag => formulasOf(tag, groups))
  const of = (...names: string[]) => uniq(ticked.filter(({ group }) => names.includes(group)).map(({ label }) => carryNames[label] ?? lessonNames[label] ?? label.replace('+', '')))
  return {
    straight: of('09b'),
    full_break_five: of('5p', '5m'),
    advance_retreat: of('10p', '10m'),
    combination: of('69p', '69m'),
    twice_digit: of(...Object.keys(carryNames)),
  }
}

export function storedFormulas(record: FormulasV2Params, number: number): V2GenParams {
  const { index, order, formulaType, tags, param2, digits, strokes, contrast } = record
  const formulasBaseGroup = formulaGroups(order, formulaType)
  const counts = countsOf(param2, 6)
  const kept = { index, order, formulaType, tags, formulasBaseGroup, selectedGroup: formulasBaseGroup.find(({ name }) => name === record.selectedGroup), p2: param2 }
  const calsName = '口诀训练'
  if (formulaType === 'old')
    return { calsName, apiName: 'genQAFromFormulas', apiParams: { ...kept, number, digits, strokes, sameNum: record.sameNum ? 1 : 0, ...index && { param2: lengthsOf(counts) } } }
  const request = {
    ...lists(tags, formulasBaseGroup),
    number,
    type: index + 1,
    few_wei: digits,
    few_bi: strokes,
    several: index ? counts : [],
    sort: record.multiSort,
    basic_advanced: record.advance,
    contrast,
  }
  return { calsName, apiName: 'formulasApi', apiParams: { ...kept, ...request } }
}
