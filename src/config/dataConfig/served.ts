/**
 * What drills of the question service are made from. Each has one record, that of its form. It is stored inside the
 * request that it becomes, where the service and other editions read it: `recordOf` takes it out again.
 */
import type { FamilyCall } from '../service/generationCalls'
import type { ModeCfgParams } from '../trainingModes'
import type { DigitCounts } from './params'

/** "new": the service makes the questions; "old": the device does, from one group at a time. */
export type FormulaType = 'new' | 'old'

/** A group without formulas of its own is ticked as a whole. */
export interface FormulaPick { name: string, label: string[], group: { name: string, name2: string, label: string }[] }

/** A ticked formula, or a whole group: then both labels are the group's. */
export interface FormulaTag { parentName: string, parentLabel: string, name: string, label: string }

export interface FormulasV2Params {
  formulaType: FormulaType
  /** The teaching order, counted from 0. */
  order: number
  /** The group whose formulas are offered under the old type. */
  selectedGroup: string
  tags: FormulaTag[]
  /** 0: `strokes` numbers of `digits` digits; 1: `param2` counts them by length. */
  index: 0 | 1
  digits: number
  strokes: number
  param2: DigitCounts
  /** 多档同数: on the device, and by the service, where it also means advanced questions. */
  sameNum: boolean
  advance: boolean
  contrast: boolean
  multiSort: number
}

export interface LevelData {
  standard: string
  /** "等级鉴定" is an exam, everything else a special drill. */
  mode: string
  /** A number in text form, or "段位". */
  level: string
  spacial: string[]
}

/** 口诀训练 has its choices among the lists that the service reads, some under names of its own. */
export type StoredFormulas = Pick<FormulasV2Params, 'index' | 'order' | 'formulaType' | 'tags'> & { number: number, selectedGroup?: FormulaPick, p2: DigitCounts }
type ServedFormulas = StoredFormulas & { few_wei: number, few_bi: number, sort: number, basic_advanced: boolean, contrast: boolean }
export type DeviceFormulas = StoredFormulas & { digits: number, strokes: number, sameNum: 0 | 1 }

interface Stored<Name, Params> {
  /** The question family as its set-up screen lists it; of a level its mode. */
  calsName: string
  apiName: Name
  apiParams: Params
}

export type FamilyParams = Stored<FamilyCall, { params: object, [sent: string]: unknown }>
/** No request: the device makes the questions. */
type DeviceParams = Stored<'genQAFromFormulas', DeviceFormulas>
/** Whatever the standard: the request is made when it is asked. */
type LevelParams = Stored<'levelIssueSetApi', { modecfgParams: ModeCfgParams, data: LevelData }>

export type V2GenParams = FamilyParams | Stored<'formulasApi', ServedFormulas> | DeviceParams | LevelParams
