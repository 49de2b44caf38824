/**
 * Parameters of the V2 drills, whose questions normally come from the training service. A stored drill contains the
 * service request and the user's choices, so that the form can be restored later. The service and other editions read
 * these fields too.
 */
import type { QuestionTypeCallName } from '../service/generationCalls'
import type { TrainingModeSettings } from '../trainingModes'
import type { DigitCounts } from './generatorSettings'

/**
 * "new": the service generates the questions. "old": the device generates them, and the user selects formulas from only
 * one group, or whole groups (综合口诀).
 */
export type FormulaType = 'new' | 'old'

/** A group of formulas that the user can select. If `group` is empty, the user can only select the whole group. */
export interface SelectableFormulaGroup { name: string, label: string[], group: { name: string, name2: string, label: string }[] }

/** A selected formula or group. For a group, `name` and `label` are those of the group. */
export interface FormulaTag { parentName: string, parentLabel: string, name: string, label: string }

export interface FormulasV2Params {
  formulaType: FormulaType
  /** Index of the teaching order (the order in which a school teaches the formulas), from 0. */
  order: number
  /** Name of the group whose formulas are offered. Only for the formula type "old". */
  selectedGroup: string
  tags: FormulaTag[]
  /** 0: `strokes` operands with `digits` digits each. 1: `param2` says how many operands have 1, 2, 3 … digits. */
  index: 0 | 1
  digits: number
  strokes: number
  param2: DigitCounts
  /** 多档同数: all digits of an operand are equal, such as 444. Only for the formula type "old". */
  sameNum: boolean
  /** Only for the formula type "new". `index` 0: 多档同数. `index` 1: advanced questions (进阶), which need more formulas. */
  advance: boolean
  /** 同题对比: each question is asked twice in a row. */
  contrast: boolean
  /** 多笔排序, the order of the operands: 1 random, 2 longest first, 3 ascending, 4 descending, 5 as in exams. */
  multiSort: number
}

export interface LevelData {
  standard: string
  /** "等级鉴定" is an exam. All other values are special drills with one question type. */
  mode: string
  /** Number of the level, as text, or "段位", which is harder than level 1. */
  level: string
  spacial: string[]
}

/** What the user chose in 口诀训练 (formula training), as it is stored. `p2` is the `param2` of the form. */
export type StoredFormulaChoices = Pick<FormulasV2Params, 'index' | 'order' | 'formulaType' | 'tags'> & { number: number, selectedGroup?: SelectableFormulaGroup, p2: DigitCounts }
type ServiceFormulaChoices = StoredFormulaChoices & { few_wei: number, few_bi: number, sort: number, basic_advanced: boolean, contrast: boolean }
export type DeviceFormulaChoices = StoredFormulaChoices & { digits: number, strokes: number, sameNum: 0 | 1 }

interface Stored<Name, Params> {
  /** Name of the question type (题型), such as 随机题型. For a formula drill, its name. For a level drill, its mode. */
  calsName: string
  apiName: Name
  apiParams: Params
}

export type QuestionTypeParams = Stored<QuestionTypeCallName, { params: object, [sent: string]: unknown }>
/** Not a service request: the device generates these questions. */
type DeviceParams = Stored<'genQAFromFormulas', DeviceFormulaChoices>
/** All grading standards have the same `apiName` here. The real request is created when questions are needed. */
type LevelParams = Stored<'levelIssueSetApi', { modecfgParams: TrainingModeSettings, data: LevelData }>

export type V2GenParams = QuestionTypeParams | Stored<'formulasApi', ServiceFormulaChoices> | DeviceParams | LevelParams
