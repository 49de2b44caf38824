/** Converts the form of 口诀训练 (formula drill) to the stored drill, which also contains the service request. */
import type { FormulaPick, FormulasV2Params, FormulaTag, V2GenParams } from '@/config/dataConfig/served'
import { uniq } from 'es-toolkit'
import { carryNames, lessonNames } from '@/config/service/generationCalls'
import { countsOf, lengthsOf } from '../counts'
import { allGroups } from '../exerciseFormulas'
import { formulaGroups } from '../formulaGroups'

/**
 * Returns the formulas of a selected entry, each with the label of its group. An entry is usually one formula. In
 * 综合口诀 and in the groups of carries, an entry can be a whole group with several formulas.
 */
function getFormulasOfTag({ parentName, parentLabel, label }: FormulaTag, groups: readonly FormulaPick[]): { group: string, label: string }[] {
  if (parentName !== allGroups && !(parentLabel in carryNames))
    return [{ group: parentLabel, label }]
  if (label in carryNames)
    return [{ group: label, label }]
  const formulas = groups.find(group => group.label[0] === label)?.group ?? []
  return [...formulas.map(formula => ({ group: label, label: formula.label })), ...parentLabel in carryNames ? [{ group: parentLabel, label: parentLabel }] : []]
}

/** Distributes the selected formulas to the lists that the service expects. */
function createServiceLists(tags: readonly FormulaTag[], groups: readonly FormulaPick[]) {
  const selectedFormulas = tags.flatMap(tag => getFormulasOfTag(tag, groups))
  const getServiceNames = (...groupLabels: string[]) => uniq(selectedFormulas.filter(({ group }) => groupLabels.includes(group)).map(({ label }) => carryNames[label] ?? lessonNames[label] ?? label.replace('+', '')))
  return {
    straight: getServiceNames('09b'),
    full_break_five: getServiceNames('5p', '5m'),
    advance_retreat: getServiceNames('10p', '10m'),
    combination: getServiceNames('69p', '69m'),
    twice_digit: getServiceNames(...Object.keys(carryNames)),
  }
}

export function storedFormulas(record: FormulasV2Params, quantity: number): V2GenParams {
  const { index, order, formulaType, tags, param2, digits, strokes, contrast } = record
  const formulasBaseGroup = formulaGroups(order, formulaType)
  const countPerLength = countsOf(param2, 6)
  const storedChoices = { index, order, formulaType, tags, formulasBaseGroup, selectedGroup: formulasBaseGroup.find(({ name }) => name === record.selectedGroup), p2: param2 }
  const calsName = '口诀训练'
  if (formulaType === 'old')
    return { calsName, apiName: 'genQAFromFormulas', apiParams: { ...storedChoices, number: quantity, digits, strokes, sameNum: record.sameNum ? 1 : 0, ...index && { param2: lengthsOf(countPerLength) } } }
  const request = {
    ...createServiceLists(tags, formulasBaseGroup),
    number: quantity,
    type: index + 1,
    few_wei: digits,
    few_bi: strokes,
    several: index ? countPerLength : [],
    sort: record.multiSort,
    basic_advanced: record.advance,
    contrast,
  }
  return { calsName, apiName: 'formulasApi', apiParams: { ...storedChoices, ...request } }
}
