/** Tests with the stored tasks of teachers. These old tasks must still open after any change to the forms. */
import type { CalcCfg } from '@/config/exercise'
import { expect, it } from 'vitest'
import { restoreFormChoices } from './restoreFormChoices'

/**
 * Only `name` is used to find the group again. It must equal the name of a current group for both
 * formula types, or the rows that expect `tags` would get an empty list.
 */
const groupOf5 = { name: '5的组合', label: ['5p'], group: [] }
const tags = [{ parentName: '5的组合', parentLabel: '5p', name: '+1=+5-4', label: '+1' }]
const storedChoices = { index: 0, order: 0, tags, selectedGroup: groupOf5, formulasBaseGroup: [groupOf5], p2: { digit2: 2 }, number: 10 }
/**
 * `p2` comes back as `param2`, and the stored group object is reduced to its name.
 */
const restoredChoices = { index: 0, order: 0, tags, selectedGroup: '5的组合', param2: { digit2: 2 } }

// The last row stores a group that no longer exists, so the first group, 直加直减, is selected and the
// tags are dropped. The two rows before it show the renamed fields, and `sameNum` turning from 1
// or 0 into a boolean.
it.each<[string, object, object]>([
  ['comprehensiveApi', { number: 10, params: { calc: '均匀题型' }, sort: 2 }, { calc: '均匀题型' }],
  ['levelIssueSetApi', { modecfgParams: { numberOfQuestion: 10 }, data: { mode: '等级鉴定', level: '段位' } }, { mode: '等级鉴定', level: '段位' }],
  ['formulasApi', { ...storedChoices, formulaType: 'new', few_wei: 3, few_bi: 5, sort: 2, basic_advanced: true, contrast: false }, { ...restoredChoices, formulaType: 'new', digits: 3, strokes: 5, multiSort: 2, advance: true, contrast: false }],
  ['genQAFromFormulas', { ...storedChoices, formulaType: 'old', digits: 3, strokes: 5, sameNum: 1 }, { ...restoredChoices, formulaType: 'old', digits: 3, strokes: 5, sameNum: true }],
  ['genQAFromFormulas', { ...storedChoices, formulaType: 'old', digits: 3, strokes: 5, sameNum: 0, selectedGroup: { name: '从前的组' } }, { selectedGroup: '直加直减', tags: [] }],
])('restores the form record from a stored task: %s %#', (apiName, apiParams, expected) => {
  // `toMatchObject` ignores additional fields, but arrays must have the same length, so `tags: []`
  // really requires an empty list.
  expect(restoreFormChoices({ calsName: '', apiName, apiParams } as CalcCfg['params'])).toMatchObject(expected)
})
