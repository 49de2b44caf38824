/**
 * The ways in which chains and equations can be asked, and the settings of each. A set-up screen keeps one record of
 * all of them, so that a student who comes back to a way finds it as it was left.
 */
import type { CalcType, FlashOptions, ListeningOptions, PassingOptions, WrittenOptions } from './drills'

interface ModeOptions {
  watchHeartCal: PassingOptions
  listenHeartCal: ListeningOptions
  lightningCal: FlashOptions
  marathon: PassingOptions
  watchBeadCal: WrittenOptions
  drawBead: object
}

interface Mode {
  text: string
  calcType: CalcType
  /** Where its settings stand in the record. */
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

/** Everything that a student or a teacher chooses about how questions are asked. */
export interface ModeCfgParams extends ModeOptions {
  mode: TrainingMode
  numberOfQuestion: number
  /** Minutes. */
  duration: number
  lifeNumbers: number
}

/** What the set-up screens with questions made on the device begin with. */
export function localModes(): ModeCfgParams {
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

/** The same for questions of the question service. */
export function serviceModes(): ModeCfgParams {
  const { watchHeartCal, listenHeartCal, lightningCal, marathon, ...rest } = localModes()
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

/** What the panel of the ways works on where its screen keeps no record. */
export function ownModes(v2: boolean): ModeCfgParams {
  const { watchHeartCal, listenHeartCal, lightningCal, ...rest } = localModes()
  const standing = { columnRow: 'column' } as const
  return {
    ...rest,
    mode: '看心算',
    numberOfQuestion: v2 ? 10 : 15,
    watchHeartCal: v2 ? { ...watchHeartCal, rollupdirect: 'default', rollupduration: 6 } : { ...watchHeartCal, ...standing },
    listenHeartCal: { ...listenHeartCal, ...standing, speechspeed: 1, ...v2 && { isHideQuestion: false, duration: 1 } },
    lightningCal: { ...lightningCal, ...standing },
  }
}

/** What a teacher's tasks begin with, those of a V2 drill and the others. */
export function teacherModes(v2: boolean): ModeCfgParams {
  const duration = 2 + 2 / 60
  if (!v2) {
    const { watchHeartCal, lightningCal, ...rest } = localModes()
    return {
      ...rest,
      mode: '看心算',
      duration,
      watchHeartCal: { ...watchHeartCal, rollupdirect: 'default', rollupduration: 5 },
      lightningCal: { ...lightningCal, disturb: 'none' },
      watchBeadCal: { columnRow: 'row' },
    }
  }
  const { watchHeartCal, ...rest } = serviceModes()
  return {
    ...rest,
    duration,
    watchHeartCal: { ...watchHeartCal, columnRow: 'column', answerduration: 3 },
    watchBeadCal: { columnRow: 'column' },
  }
}
