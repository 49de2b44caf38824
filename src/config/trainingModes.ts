/**
 * The training modes (看心算, 听心算, …) are the ways in which questions can be presented. A set-up screen keeps the settings
 * of all modes, so that the user finds them unchanged after trying another mode.
 */
import type { CalcType, FlashOptions, ListeningOptions, StaticEquationOptions, TimedEquationOptions } from './drills'

interface ModeOptions {
  watchHeartCal: TimedEquationOptions
  listenHeartCal: ListeningOptions
  lightningCal: FlashOptions
  marathon: TimedEquationOptions
  watchBeadCal: StaticEquationOptions
  drawBead: object
}

interface Mode {
  text: string
  calcType: CalcType
  /** Name of the field that contains the settings of this mode. 听心算 and 听珠算 share their settings. */
  block: keyof ModeOptions
  isListen?: true
}

export const trainingModes = [
  { text: '看心算', calcType: 'watchheartcal', block: 'watchHeartCal' },
  { text: '听心算', calcType: 'listenheartcal', block: 'listenHeartCal' },
  { text: '闪电算', calcType: 'lightningcal', block: 'lightningCal' },
  { text: '马拉松', calcType: 'marathon', block: 'marathon' },
  { text: '看珠算', calcType: 'watchbeadcal', block: 'watchBeadCal' },
  { text: '听珠算', calcType: 'listenheartcal', block: 'listenHeartCal', isListen: true },
  { text: '画珠训练', calcType: 'drawbead', block: 'drawBead' },
] as const satisfies Mode[]

export type TrainingMode = typeof trainingModes[number]['text']

/** The selected training mode, the settings of all modes, and the limits of the drill. */
export interface TrainingModeSettings extends ModeOptions {
  mode: TrainingMode
  numberOfQuestion: number
  /** Time limit in minutes. */
  duration: number
  lifeNumbers: number
}

/** Returns the initial training mode settings for drills whose questions are generated on the device. */
export function createLocalModeSettings(): TrainingModeSettings {
  return {
    mode: '看珠算',
    numberOfQuestion: 10,
    duration: 2,
    lifeNumbers: 3,
    watchHeartCal: { imagestrokes: 0, rollupdirect: 'column', columnRow: 'row', rollupduration: 4, answerduration: 2, showanswer: false },
    listenHeartCal: { showImage: false, isHideQuestion: true, columnRow: 'row', duration: 1.5, speechspeed: 2, answerduration: 1, showanswer: false },
    lightningCal: { showImage: false, twins: false, columnRow: 'row', imagestrokes: 0, disturb: 'number', rollupduration: 1, stayduration: 1, duration: 1.5, answerduration: 1, showanswer: false },
    marathon: { imagestrokes: 0, rollupdirect: 'column', columnRow: 'row', rollupduration: 4, answerduration: 2, showanswer: false },
    watchBeadCal: { columnRow: 'column' },
    drawBead: {},
  }
}

/** Returns the initial training mode settings for drills whose questions come from the training service. */
export function createServiceModeSettings(): TrainingModeSettings {
  const { watchHeartCal, listenHeartCal, lightningCal, marathon, ...rest } = createLocalModeSettings()
  return {
    ...rest,
    mode: '看心算',
    watchHeartCal: { ...watchHeartCal, rollupdirect: 'default', rollupduration: 6 },
    listenHeartCal: { ...listenHeartCal, isHideQuestion: false, duration: 1 },
    lightningCal: { ...lightningCal, disturb: 'none', duration: 0 },
    marathon: { ...marathon, columnRow: 'column', rollupduration: 6 },
    watchBeadCal: { columnRow: 'row' },
  }
}

/** Returns the settings that `ModeCfg.vue` uses if its parent component doesn't provide any. */
export function createFallbackModeSettings(isV2Drill: boolean): TrainingModeSettings {
  const { watchHeartCal, listenHeartCal, lightningCal, ...rest } = createLocalModeSettings()
  const inColumn = { columnRow: 'column' } as const
  return {
    ...rest,
    mode: '看心算',
    numberOfQuestion: isV2Drill ? 10 : 15,
    watchHeartCal: isV2Drill ? { ...watchHeartCal, rollupdirect: 'default', rollupduration: 6 } : { ...watchHeartCal, ...inColumn },
    listenHeartCal: { ...listenHeartCal, ...inColumn, speechspeed: 1, ...isV2Drill && { isHideQuestion: false, duration: 1 } },
    lightningCal: { ...lightningCal, ...inColumn },
  }
}

/** Returns the training mode settings of a new homework task. `isV2Drill`: the service generates the questions. */
export function createTaskModeSettings(isV2Drill: boolean): TrainingModeSettings {
  const duration = 2 + 2 / 60
  if (!isV2Drill) {
    const { watchHeartCal, lightningCal, ...rest } = createLocalModeSettings()
    return {
      ...rest,
      mode: '看心算',
      duration,
      watchHeartCal: { ...watchHeartCal, rollupdirect: 'default', rollupduration: 5 },
      lightningCal: { ...lightningCal, disturb: 'none' },
      watchBeadCal: { columnRow: 'row' },
    }
  }
  const { watchHeartCal, ...rest } = createServiceModeSettings()
  return {
    ...rest,
    duration,
    watchHeartCal: { ...watchHeartCal, columnRow: 'column', answerduration: 3 },
    watchBeadCal: { columnRow: 'column' },
  }
}
