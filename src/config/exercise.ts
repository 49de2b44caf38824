/**
 * Data types of a drill, its questions and the homework that contains the drill. Operands and answers are decimal
 * strings, because they can have more than 25 digits.
 */
import type { FormulasParams, LevelDrillParam, SettopicParams } from './dataConfig/generatorSettings'
import type { V2GenParams } from './dataConfig/serviceDrillParams'
import type { CalcType, DrillAndOptions, DrillWithOwnQuestions } from './drills'
import type { V2Mode } from './service/generationCalls'

/** Returns whether the questions normally come from the training service. */
export const isServiceMode = (exerciseMode: ExerciseMode): exerciseMode is V2Mode => exerciseMode.endsWith('V2')

/** Form in which the drill was configured. Selects the question generator. */
export type ExerciseMode = 'settopic' | 'formulas' | 'leveldrill' | 'expertdrill' | 'basic' | DrillWithOwnQuestions | V2Mode

/** "practice": no limits. "athletics": time limit. "emigrated": time limit and a limited number of lives. */
export type GameType = 'practice' | 'athletics' | 'emigrated'

export type SpeechEngine = 'xfyun' | 'baidu'

/** Kinds of homework tasks, in the order of their tabs. The last kinds have no tab, but stored tasks still use them. */
export const taskModes = ['plminusV2', 'formulasV2', 'multidrillV2', 'dividedrillV2', 'leveldrillV2', 'basic', 'dsjj', 'dbz', 'kszy', 'zzct', 'kjct', 'jbct', 'drawbead'] as const
export type TaskMode = typeof taskModes[number]

/** Appearance and animation of the abacus in a demonstration. */
export interface AbacusConfig {
  /** Number of the fingering method. */
  abacusFinger: '1' | '2' | '3' | '4'
  abacusStyle: 'blue' | 'yellow' | 'purple' | 'green'
  abacusSpeed: 'slow' | 'middle' | 'fast'
  /** Whether a multiplication starts with the first or the last digit of the multiplier. */
  abacusMulti: 'frontMulti' | 'lastMulti'
}

/** Configuration of one drill. `duration` is in minutes, such as 2.5. All durations inside `options` are in seconds. */
export type CalcCfg<Drill extends CalcType = CalcType> = DrillAndOptions<Drill> & {
  exerciseMode: ExerciseMode
  gameType: GameType
  numberOfQuestion: number
  duration?: number
  lifeNumbers?: number
  /** Settings for the question generator. Missing if `options` already contains these settings. */
  params?: V2GenParams | SettopicParams | FormulasParams | LevelDrillParam
  /** Shows each question as a whole equation, not number by number. */
  isColumnRow?: boolean
  /** Each question multiplies several numbers, such as 2×3×4. */
  isRepeatMulti?: boolean
  /** The name on the screen is 听珠算 instead of 听心算. The drill is the same. */
  isListen?: boolean
  abacusConfig?: AbacusConfig
}

/** Configuration of a drill whose questions normally come from the training service. */
export type ServiceDrillCfg = CalcCfg & { exerciseMode: V2Mode, params: V2GenParams }
export const hasServiceQuestions = (drillConfig: CalcCfg): drillConfig is ServiceDrillCfg => isServiceMode(drillConfig.exerciseMode)

/** How a question from the training service is displayed. */
export interface QaInfo {
  type: 'plminus' | 'multi' | 'divis'
  symbol: '+-' | 'x' | '÷'
  isFill: boolean
  isDislocation: boolean
  isAnsCol: boolean
  isRemainderBtn: boolean
  /** The question on one line. A missing number is written as "( )". */
  format: string
  /**
   * `o` first operand, `t` second operand, `tt` result, `f` remainder. In a fill-in question, `key` names the missing
   * number, and `fs` is the text in its place.
   */
  fillCol: { o: string, t: string, tt: string, f: string, key: '' | 'o' | 't' | 'tt', fs: string }
  /** Rows of a staggered (错位) question. */
  disCol: string[]
  /** Both parts of the answer to a 本个后进 question: the ones digits, then the carries. */
  ansCol: string[]
  /** The same question before digits were added, such as 5+7 for 15+17. Empty for all other questions. */
  contrast: { question?: string[], answer?: string, format?: string }
}

/**
 * A question set. An operand begins with its operator: "-", "x" or "÷". An added operand has no operator, or "+". If a
 * drill asks two questions at the same time, the second question is in the lists whose names end in 1.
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

/** One drill in a practice session, with its questions. */
export interface CalcOptionsRow<Drill extends CalcType = CalcType> {
  qa: ExerciseQa
  /** Several parts, separated by " · ". */
  title: string
  data: CalcCfg<Drill>
}

/** An oral task: the child reads the text aloud. This task has no drill. */
export interface OralCfg { options: { text: string } }

/** One task of a homework. The questions are generated before the homework is published. */
export type TaskRow = {
  title: string
  /** "error" if the questions could not be generated. */
  status: 'normal' | 'error'
  /** The questions. An oral task has empty lists. */
  exercise: ExerciseQa
  sound?: SpeechEngine
} & ({ mode: 'kszy', data: OralCfg } | { mode: Exclude<TaskMode, 'kszy'>, data: CalcCfg })
