/**
 * The records of a drill: how it is configured, the questions it asks, and what it is part of.
 * Numbers are decimal texts throughout, because operands and answers run to 25 digits and more.
 */
import type { FormulasParams, LevelDrillParam, SettopicParams } from './dataConfig/params'
import type { V2GenParams } from './dataConfig/served'
import type { CalcType, DrillAndOptions, OwnDrill } from './drills'
import type { V2Mode } from './service/generationCalls'

export const isV2 = (mode: ExerciseMode): mode is V2Mode => mode.endsWith('V2')

/** Where a configuration comes from; it selects the generator. */
export type ExerciseMode = 'settopic' | 'formulas' | 'leveldrill' | 'expertdrill' | 'basic' | OwnDrill | V2Mode

/** practice: no limits; athletics: a time limit; emigrated: a time limit and lives. */
export type GameType = 'practice' | 'athletics' | 'emigrated'

export type SpeechEngine = 'xfyun' | 'baidu'

/** The kinds of homework tasks in the order of their tabs, the former ones last. */
export const taskModes = ['plminusV2', 'formulasV2', 'multidrillV2', 'dividedrillV2', 'leveldrillV2', 'basic', 'dsjj', 'dbz', 'kszy', 'zzct', 'kjct', 'jbct', 'drawbead'] as const
export type TaskMode = typeof taskModes[number]

/** How the abacus looks and moves in a demonstration. */
export interface AbacusConfig {
  /** Fingering method one to four. */
  abacusFinger: '1' | '2' | '3' | '4'
  abacusStyle: 'blue' | 'yellow' | 'purple' | 'green'
  abacusSpeed: 'slow' | 'middle' | 'fast'
  /** Multiplication from the front or from the back of the multiplier. */
  abacusMulti: 'frontMulti' | 'lastMulti'
}

/**
 * The configuration of one drill. `duration` is in minutes and may carry a fraction;
 * every duration inside `options` is in seconds.
 */
export type CalcCfg<Drill extends CalcType = CalcType> = DrillAndOptions<Drill> & {
  exerciseMode: ExerciseMode
  gameType: GameType
  numberOfQuestion: number
  duration?: number
  lifeNumbers?: number
  /** What to generate; absent where the option block itself says it. */
  params?: V2GenParams | SettopicParams | FormulasParams | LevelDrillParam
  /** Each question is shown whole, as a written equation. */
  isColumnRow?: boolean
  isRepeatMulti?: boolean
  /** The listening drill is named 听珠算 instead of 听心算. */
  isListen?: boolean
  abacusConfig?: AbacusConfig
}

/** One whose questions the service makes. */
export type ServedCfg = CalcCfg & { exerciseMode: V2Mode, params: V2GenParams }
export const isServed = (cfg: CalcCfg): cfg is ServedCfg => isV2(cfg.exerciseMode)

/** How one question of the question service is drawn. */
export interface QaInfo {
  type: 'plminus' | 'multi' | 'divis'
  symbol: '+-' | 'x' | '÷'
  isFill: boolean
  isDislocation: boolean
  isAnsCol: boolean
  isRemainderBtn: boolean
  /** The question on one line, "( )" in place of a blank. */
  format: string
  /** First operand, second operand, result, remainder; `key` names the blank, `fs` is its mark. */
  fillCol: { o: string, t: string, tt: string, f: string, key: '' | 'o' | 't' | 'tt', fs: string }
  /** The rows of a staggered question. */
  disCol: string[]
  ansCol: string[]
  /** The plain chain that this question was extended from, or an empty record. */
  contrast: { question?: string[], answer?: string, format?: string }
}

/**
 * A question set. The first operand of a question is unsigned; a later one is unsigned for an addition
 * and begins with "-", "x" or "÷" otherwise. The lists with the suffix 1 are the second stream of a
 * drill that asks two questions at once.
 */
export interface ExerciseQa {
  questions: string[][]
  answers: string[]
  userAnswers: string[]
  questions1: string[][]
  answers1: string[]
  userAnswers1: string[]
  qaInfo?: QaInfo[]
  qaInfo1?: QaInfo[]
  statistics?: unknown[]
}

/** One drill of a practice list. */
export interface CalcOptionsRow<Drill extends CalcType = CalcType> {
  qa: ExerciseQa
  /** Segments joined by " · ". */
  title: string
  data: CalcCfg<Drill>
}

/** An oral task: the child reads the text aloud and no drill runs. */
export interface OralCfg { options: { text: string } }

/** One task of a homework, with the questions that were generated when it was published. */
export type TaskRow = {
  title: string
  /** "error" when its questions could not be generated. */
  status: 'normal' | 'error'
  /** Empty lists for an oral task. */
  exercise: ExerciseQa
  sound?: SpeechEngine
} & ({ mode: 'kszy', data: OralCfg } | { mode: Exclude<TaskMode, 'kszy'>, data: CalcCfg })
