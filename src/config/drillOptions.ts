/** The settings of the drills: what each shows, says and waits for. All durations are in seconds. */
import type { CalcType } from './exercise'
import type { FlashOptions, ListeningOptions, PassingOptions, WrittenOptions } from './trainingModes'

/** A chain of one sign that runs by, heard (听打) or seen (看打). */
export interface CountingOptions<Chain> {
  bType: 'td' | 'kd'
  /** Which of the two chains is asked; each keeps its own numbers. */
  plminus: 'plus' | 'minus'
  plus: Chain
  minus: Chain
  /** How long a number is seen. */
  duration: number
  intervalDuration: number
  speed: 'slow' | 'middle' | 'fast' | 'celerity'
}

/** Whole numbers from `start` to `end`, counted from `basics` on. */
export interface Run { basics: number, start: number, end: number }
export interface DbzOptions extends CountingOptions<Run> { nType: 'sbz' | 'nbz' | 'xqho' | 'xohq' }

/** One number, counted so many times from `startNumber` on. */
export interface Repetition { destiny: number, count: number, startNumber: number }
export type DsjjOptions = CountingOptions<Repetition>

/** Two chains of `strokes` operands with `min` to `max` digits before the decimals; `speed` is the pause between them. */
export interface TwinsOptions { min: number, max: number, strokes: number, mode: '0' | '1' | '2', speed: number }

/** A number of `min` to `max` digits. `numberOfQuestions` and `answer` travel with stored homework; nothing reads them. */
interface NumberOptions { min: number, max: number, duration: number, numberOfQuestions: number }

interface HeardOptions extends NumberOptions {
  /** The number is shown while it is read. */
  topic: boolean
  /** As a whole, or digit by digit. */
  readTopicMode: 'join' | 'single'
  /** One of the speech rates 0.8, 1, 1.5 and 2. */
  speed: 0 | 1 | 2 | 3
}

/** The drills of single numbers: 看数写数, 听数写数, 听数画珠, 看珠写数. */
export interface BasicOptions {
  timer: NumberOptions & { speed: number, isDisturb: boolean, answer: boolean }
  tingshuxieshu: HeardOptions & { answer: boolean }
  /** `graph` names the bead picture; `duboqu` has the beads cleared by word. */
  tingshubozhu: HeardOptions & { graph: string, visibleGraph: boolean, duboqu: boolean }
  kanzhuxieshu: NumberOptions & { graph: string, isFlicker: boolean, changeTopicDuration: number, answer: boolean }
}

export interface DrillOptions extends BasicOptions {
  watchheartcal: PassingOptions
  listenheartcal: ListeningOptions
  lightningcal: FlashOptions
  marathon: PassingOptions
  watchbeadcal: WrittenOptions
  drawbead: object
  twins: TwinsOptions
  dsjj: DsjjOptions
  dbz: DbzOptions
}

/** Every drill with its own settings. */
export type DrillAndOptions<Drill extends CalcType = CalcType> = { [Type in Drill]: { calcType: Type, options: DrillOptions[Type] } }[Drill]
