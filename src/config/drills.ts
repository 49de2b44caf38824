/**
 * The drills: what can be chosen about each, what it is called, and on which screen a child sets it up. A new drill
 * begins here with its options, its name and its card; the compiler then names the places where it is still missing, and
 * a test the folder in `calcPractice` that runs it.
 * All durations are in seconds.
 */
/** Direction of a whole written equation. */
type Layout = 'row' | 'column'

/** Travels with stored homework; nothing reads it. */
interface Unread {
  answerduration: number
  showanswer: boolean
}

/** An equation that passes by. */
export interface PassingOptions extends Unread {
  /** So many numbers are first shown on an abacus. */
  imagestrokes: number
  /** Where it moves to; by default nowhere. */
  rollupdirect: Layout | 'default'
  columnRow: Layout
  /** Seconds that it takes. */
  rollupduration: number
}

export interface ListeningOptions extends Unread {
  /** The running total is shown on an abacus. */
  showImage: boolean
  /** True shows the numbers while they are read. */
  isHideQuestion: boolean
  columnRow: Layout
  /** Seconds after each number. */
  duration: number
  /** One of the speech rates 0.8, 1, 1.5 and 2. */
  speechspeed: 0 | 1 | 2 | 3
}

/** What a number is flashed over: 无, 数字, 屏障, 内放, 外放, 滚动. */
export type DisturbMode = 'none' | 'number' | 'barrier' | 'insideRadiation' | 'exteriorRadiation' | 'roll'

export interface FlashOptions extends Unread {
  showImage: boolean
  /** Two chains side by side, with an answer each. */
  twins: boolean
  columnRow: Layout
  imagestrokes: number
  disturb: DisturbMode
  /** Seconds of the rolling distraction. */
  rollupduration: number
  /** Seconds that a number stays. */
  stayduration: number
  /** Seconds between two numbers. */
  duration: number
}

/** A question that stands there as a whole. */
export interface WrittenOptions { columnRow: Layout }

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

/** The ways of asking a chain or an equation, wherever it comes from. */
interface WayOptions {
  watchheartcal: PassingOptions
  listenheartcal: ListeningOptions
  lightningcal: FlashOptions
  marathon: PassingOptions
  watchbeadcal: WrittenOptions
}

/** Drills with questions of their own. */
interface OwnOptions {
  drawbead: object
  twins: TwinsOptions
  dsjj: DsjjOptions
  dbz: DbzOptions
}
export type OwnDrill = keyof OwnOptions

interface DrillOptions extends WayOptions, BasicOptions, OwnOptions {}

/** The drill that runs. */
export type CalcType = keyof DrillOptions

/** Every drill with its own settings. */
export type DrillAndOptions<Drill extends CalcType = CalcType> = { [Type in Drill]: { calcType: Type, options: DrillOptions[Type] } }[Drill]

/** What a drill is called, and whether a child has seen no equation that a result could show again. */
export const calcTypeFormal: Record<CalcType, { label: string, unwritten?: true }> = {
  lightningcal: { label: '闪电算' },
  listenheartcal: { label: '听心算' },
  watchbeadcal: { label: '看珠算' },
  watchheartcal: { label: '看心算' },
  marathon: { label: '马拉松' },
  twins: { label: '一脑双算' },
  dsjj: { label: '定数加减' },
  dbz: { label: '打百子' },
  tingshuxieshu: { label: '听数写数', unwritten: true },
  tingshubozhu: { label: '听数画珠', unwritten: true },
  kanzhuxieshu: { label: '看珠写数', unwritten: true },
  drawbead: { label: '画珠训练' },
  timer: { label: '看数写数', unwritten: true },
}

export interface Application {
  /** The name by which the institution allows it. Without one it has no card. */
  module?: string
  /** A child sets up a drill there. */
  form?: true
  /** The picture behind it. */
  background?: string
}

/** What 珠算应用 leads to, in the order of its cards. The name of the route is also that of the card's picture. */
export const applications = {
  ltjj: { module: '例题讲解' },
  plminCalc: { module: '加减算', form: true },
  multiDivisCalc: { module: '乘除算', form: true },
  levelSpecial: { module: '级别专项', form: true },
  expertSpecial: { module: '能手专项', form: true },
  levelIdentify: { module: '等级鉴定', form: true, background: 'jianding_bg.png' },
  levelIdentifySazl: { form: true, background: 'jianding_bg.png' },
  expertIdentify: { module: '能手鉴定', form: true, background: 'jianding_bg.png' },
  dsjj: { module: '定数加减', form: true },
  dbz: { module: '打百子', form: true },
  yxllk: { module: '影像连连看', background: 'bg_yxllk.png' },
  abacus: { module: '算盘' },
  sz: { module: '时钟', background: 'bg_sz.png' },
  twins: { module: '一脑双算', form: true, background: 'bg_spring.png' },
  formulasV2: { module: '口诀训练', form: true },
  plminusV2: { module: '加减综合', form: true },
  multidrillV2: { module: '乘法训练', form: true },
  dividedrillV2: { module: '除法训练', form: true },
  leveldrillV2: { module: '级别训练', form: true },
  drawBead: { form: true },
} as const satisfies Record<string, Application>

type Having<Key extends string> = { [Name in keyof typeof applications]: Key extends keyof (typeof applications)[Name] ? Name : never }[keyof typeof applications]
export type SetupRoute = Having<'form'>
export type CardName = Having<'module'>

export const cards = (Object.entries(applications) as [CardName, Application][]).flatMap(([route, { module }]) => module ? [{ route, label: module }] : [])
