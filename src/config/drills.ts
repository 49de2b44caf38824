/**
 * The drills: their options, names and set-up screens. All durations are in seconds.
 *
 * To add a drill, begin here with its options, name and card. The compiler then reports the other places that need the
 * drill, and a test reports its missing folder in `calcPractice`.
 */

/** "row": the equation is written on one line. "column": the numbers are written below each other. */
type EquationLayout = 'row' | 'column'

/** These options have no effect. They exist because stored homework contains them. */
interface UnusedOptions {
  answerduration: number
  showanswer: boolean
}

/** Options of a drill that shows an equation for a limited time. */
export interface TimedEquationOptions extends UnusedOptions {
  /** How many operands, from the first, are shown as beads instead of digits. */
  imagestrokes: number
  /** Direction in which the equation scrolls: "column" up, "row" to the left. "default": the equation doesn't move. */
  rollupdirect: EquationLayout | 'default'
  columnRow: EquationLayout
  /** Display time in seconds. A scrolling equation moves by the length of its box in this time. */
  rollupduration: number
}

export interface ListeningOptions extends UnusedOptions {
  /** Shows the running total on an abacus. */
  showImage: boolean
  /** True shows the numbers while they are read aloud, although the name says the opposite. */
  isHideQuestion: boolean
  columnRow: EquationLayout
  /** Pause after each number, in seconds. */
  duration: number
  /** Index of the speech rate: 0.8, 1, 1.5 or 2. */
  speechspeed: 0 | 1 | 2 | 3
}

/** Distraction that makes a flashed number hard to read. Names on the screen: 无, 数字, 屏障, 内放, 外放, 滚动. */
export type DisturbMode = 'none' | 'number' | 'barrier' | 'insideRadiation' | 'exteriorRadiation' | 'roll'

export interface FlashOptions extends UnusedOptions {
  /** Shows the running total on an abacus. */
  showImage: boolean
  /** Shows two questions side by side. The child answers both. */
  twins: boolean
  columnRow: EquationLayout
  /** How many operands, from the first, are also shown as beads. */
  imagestrokes: number
  disturb: DisturbMode
  /** Only for the distraction "roll": time in which the first row moves in and the last row moves out, in seconds. */
  rollupduration: number
  /** How long a number stays visible, in seconds. */
  stayduration: number
  /** Pause between two numbers, in seconds. */
  duration: number
}

/** Options of a drill that shows the whole question until the child answers. */
export interface StaticEquationOptions { columnRow: EquationLayout }

/** Options of a drill in which the child either adds all numbers or subtracts all numbers. */
export interface AddOrSubtractOptions<Numbers> {
  /** "td" (听打): the numbers are read aloud. "kd" (看打): the numbers are shown. */
  bType: 'td' | 'kd'
  /** Selected operation. Each operation has its own numbers, in `plus` and `minus`. */
  plminus: 'plus' | 'minus'
  plus: Numbers
  minus: Numbers
  /** How long a number is shown, in seconds. */
  duration: number
  intervalDuration: number
  speed: 'slow' | 'middle' | 'fast' | 'celerity'
}

/** The whole numbers from `start` to `end`, which are added to `basics` or subtracted from it. */
export interface NumberRange { basics: number, start: number, end: number }
export interface DbzOptions extends AddOrSubtractOptions<NumberRange> { nType: 'sbz' | 'nbz' | 'xqho' | 'xohq' }

/** The number `destiny`, which is added to `startNumber` or subtracted from it `count` times. */
export interface RepeatedNumber { destiny: number, count: number, startNumber: number }
export type DsjjOptions = AddOrSubtractOptions<RepeatedNumber>

/**
 * Two questions at the same time, with `strokes` operands each. An operand has `min` to `max` digits before the decimal
 * point, and `mode` decimals. `speed` is the pause between two operands in seconds.
 */
export interface TwinsOptions { min: number, max: number, strokes: number, mode: '0' | '1' | '2', speed: number }

/**
 * A random number with `min` to `max` digits. The options `numberOfQuestions` and `answer` have no effect. They exist
 * because stored homework contains them.
 */
interface NumberOptions { min: number, max: number, duration: number, numberOfQuestions: number }

interface HeardOptions extends NumberOptions {
  /** Shows the number while it is read aloud. */
  topic: boolean
  /** "join" reads 25 as 二十五, "single" reads each digit: 二, 五. */
  readTopicMode: 'join' | 'single'
  /** Index of the speech rate: 0.8, 1, 1.5 or 2. */
  speed: 0 | 1 | 2 | 3
}

/** Drills with single numbers instead of calculations: 看数写数, 听数写数, 听数画珠, 看珠写数. */
export interface BasicOptions {
  timer: NumberOptions & { speed: number, isDisturb: boolean, answer: boolean }
  tingshuxieshu: HeardOptions & { answer: boolean }
  /** `graph` is the name of the bead picture. `duboqu`: after the number, the voice says 拨去 ("clear the beads"). */
  tingshubozhu: HeardOptions & { graph: string, visibleGraph: boolean, duboqu: boolean }
  kanzhuxieshu: NumberOptions & { graph: string, isFlicker: boolean, changeTopicDuration: number, answer: boolean }
}

/** Options of the drills that can present any calculation. */
interface PresentationOptions {
  watchheartcal: TimedEquationOptions
  listenheartcal: ListeningOptions
  lightningcal: FlashOptions
  marathon: TimedEquationOptions
  watchbeadcal: StaticEquationOptions
}

/** Options of the drills that have their own kind of questions. */
interface OwnQuestionOptions {
  drawbead: object
  twins: TwinsOptions
  dsjj: DsjjOptions
  dbz: DbzOptions
}
export type DrillWithOwnQuestions = keyof OwnQuestionOptions

interface DrillOptions extends PresentationOptions, BasicOptions, OwnQuestionOptions {}

/** Name of a drill. The folder in `calcPractice` that runs the drill has the same name. */
export type CalcType = keyof DrillOptions

/** Name of a drill, together with the options of this drill. */
export type DrillAndOptions<Drill extends CalcType = CalcType> = { [Type in Drill]: { calcType: Type, options: DrillOptions[Type] } }[Drill]

/** Name of each drill on the screen. `hasNoEquation`: the drill has no equation that the result screen could show. */
export const calcTypeFormal: Record<CalcType, { label: string, hasNoEquation?: true }> = {
  lightningcal: { label: '闪电算' },
  listenheartcal: { label: '听心算' },
  watchbeadcal: { label: '看珠算' },
  watchheartcal: { label: '看心算' },
  marathon: { label: '马拉松' },
  twins: { label: '一脑双算' },
  dsjj: { label: '定数加减' },
  dbz: { label: '打百子' },
  tingshuxieshu: { label: '听数写数', hasNoEquation: true },
  tingshubozhu: { label: '听数画珠', hasNoEquation: true },
  kanzhuxieshu: { label: '看珠写数', hasNoEquation: true },
  drawbead: { label: '画珠训练' },
  timer: { label: '看数写数', hasNoEquation: true },
}

export interface AbacusApplication {
  /** Name in the institution's list of allowed applications. Without this name, the application has no card. */
  module?: string
  /** The screen contains a form to set up a drill. */
  form?: true
  /** File name of the background picture. */
  background?: string
}

/** Applications on the screen 珠算应用, in the order of their cards. Each key is a route name and the card's file name. */
export const abacusApplications = {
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
} as const satisfies Record<string, AbacusApplication>

type ApplicationWith<Key extends string> = { [Name in keyof typeof abacusApplications]: Key extends keyof (typeof abacusApplications)[Name] ? Name : never }[keyof typeof abacusApplications]
export type DrillSetupRoute = ApplicationWith<'form'>
export type ApplicationCardName = ApplicationWith<'module'>

export const applicationCards = (Object.entries(abacusApplications) as [ApplicationCardName, AbacusApplication][]).flatMap(([route, { module }]) => module ? [{ route, label: module }] : [])
