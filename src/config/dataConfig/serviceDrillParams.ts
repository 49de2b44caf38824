/**
 * Parameters of the V2 drills, whose questions normally come from the training service. A drill stores what the user
 * chose in its form together with the service request, so that the form can be restored later.
 */
import type { FamilyCallName } from '../service/generationCalls'
import type { ModeCfgParams } from '../trainingModes'
import type { DigitCounts } from './generatorSettings'

/** "new": the service generates the questions. "old": the device does, with formulas of only one group. */
export type FormulaType = 'new' | 'old'

/** A group of formulas that the user can select. If `group` is empty, the user can only select the whole group. */
export interface SelectableFormulaGroup { name: string, label: string[], group: { name: string, name2: string, label: string }[] }

/** A selected formula. If a whole group is selected, `name` and `label` are also those of the group. */
export interface FormulaTag { parentName: string, parentLabel: string, name: string, label: string }

export interface FormulasV2Params {
  formulaType: FormulaType
  /** Index of the teaching order, from 0. */
  order: number
  /** Name of the group whose formulas are offered. Used only with the formula type "old". */
  selectedGroup: string
  tags: FormulaTag[]
  /** 0: `strokes` operands with `digits` digits each. 1: `param2` is the number of operands for each length. */
  index: 0 | 1
  digits: number
  strokes: number
  param2: DigitCounts
  /** 多档同数: all digits of an operand are equal, such as 444. Used only with the formula type "old". */
  sameNum: boolean
  /** Used only with the formula type "new". If `index` is 0: 多档同数. If `index` is 1: advanced questions (进阶). */
  advance: boolean
  /** 同题对比: each question is asked twice in a row. */
  contrast: boolean
  /** 多笔排序: how the operands are sorted by length. */
  multiSort: number
}

export interface LevelData {
  standard: string
  /** "等级鉴定" is an exam. All other values are special drills with one kind of question. */
  mode: string
  /** Number of the level, as text, or "段位" for the level above level 1. */
  level: string
  spacial: string[]
}

/** What the user chose in 口诀训练 (formula training), as it is stored. `p2` is the `param2` of the form. */
export type StoredFormulaChoices = Pick<FormulasV2Params, 'index' | 'order' | 'formulaType' | 'tags'> & { number: number, selectedGroup?: SelectableFormulaGroup, p2: DigitCounts }
type ServedFormulas = StoredFormulaChoices & { few_wei: number, few_bi: number, sort: number, basic_advanced: boolean, contrast: boolean }
export type DeviceFormulaChoices = StoredFormulaChoices & { digits: number, strokes: number, sameNum: 0 | 1 }

interface Stored<Name, Params> {
  /** Name of the question family on the set-up screen. For a level drill, its mode. */
  calsName: string
  apiName: Name
  apiParams: Params
}

export type QuestionFamilyParams = Stored<FamilyCallName, { params: object, [sent: string]: unknown }>
/** Not a service request: the device generates these questions. */
type DeviceParams = Stored<'genQAFromFormulas', DeviceFormulaChoices>
/** All grading standards have the same `apiName` here. The real request is created when the drill starts. */
type LevelParams = Stored<'levelIssueSetApi', { modecfgParams: ModeCfgParams, data: LevelData }>

export type V2GenParams = QuestionFamilyParams | Stored<'formulasApi', ServedFormulas> | DeviceParams | LevelParams
