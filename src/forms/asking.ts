/**
 * How questions are asked: the way, and the settings of each way. Every form that leaves this open says what its
 * questions are like, and this form follows from it. For questions of the service it differs in a few words and bounds
 * from that for questions made on the device.
 */
import type { Fields, Form, Option, Questions } from './form'
import type { DisturbMode, DrillAndOptions } from '@/config/drills'
import type { ModeCfgParams, TrainingMode } from '@/config/trainingModes'
import { trainingModes } from '@/config/trainingModes'
import { listed, yesNo } from './options'

const layouts = listed(['row', '横'], ['column', '竖'])
const directions = listed(['column', '竖'], ['row', '横'])
const still = { value: 'default', label: '无' }
const distractions = listed(['none', '无'], ['number', '数字'], ['barrier', '屏障'], ['insideRadiation', '内放'], ['exteriorRadiation', '外放'], ['roll', '滚动'])
const [rates, spokenSpeeds] = [['0.8', '1.0', '1.5', '2.0'], ['慢', '中', '快', '很快']].map(names => names.map((label, value) => ({ value, label }))) as [Option[], Option[]]
const seconds = { after: '秒', kind: 'number', step: 0.1, stepped: true } as const
const plain = (disturb: DisturbMode) => disturb === 'none' || disturb === 'number'
/** Rows that roll by follow each other without a pause. */
const pausing = ({ lightningCal }: ModeCfgParams) => lightningCal.disturb !== 'roll'

function fields({ kind, written, layouts: laidOut = ['看心算'], strokes, twins, extended }: Questions, v2: boolean, teacher: boolean): Fields<ModeCfgParams> {
  const chain = () => kind === 'chain'
  const beads = () => chain() && strokes > 0
  /** A teacher leaves the layout of what is heard to the form. */
  const whole = () => kind === 'whole' && !teacher
  const way = (...ways: TrainingMode[]) => ({ mode }: ModeCfgParams) => ways.includes(mode)
  const images = { label: '影像笔数', kind: 'number', min: 0, max: strokes, stepped: true } as const

  return [
    { when: way('看心算'), fields: v2
      ? [
          { at: 'watchHeartCal.columnRow', label: '算式类型', kind: 'cycle', options: layouts, when: () => teacher ? laidOut.includes('看心算') : chain() },
          { at: 'watchHeartCal.rollupduration', label: '展示时长', ...seconds, min: 0.1, max: 15 },
          { at: 'watchHeartCal.imagestrokes', ...images, when: ({ watchHeartCal }) => beads() && watchHeartCal.columnRow === 'column' && !written.includes('看心算') },
        ]
      : [
          { at: 'watchHeartCal.columnRow', label: '算式类型', kind: 'cycle', options: layouts, when: () => laidOut.includes('看心算') },
          { at: 'watchHeartCal.rollupduration', label: '展示时长', ...seconds, min: 0.1, max: 15 },
        ] },

    { when: way('听心算', '听珠算'), fields: [
      { at: 'listenHeartCal.speechspeed', label: '语速', kind: 'cycle', options: v2 ? rates : spokenSpeeds },
      // The setting's name says the opposite: it shows the question.
      { at: 'listenHeartCal.isHideQuestion', label: '显示题目', kind: 'cycle', options: yesNo, when: () => !extended },
      { at: 'listenHeartCal.duration', label: kind !== 'chain' && !teacher ? '停留时长' : v2 ? '报数间隔' : '间隔时长', ...seconds, min: v2 ? 0 : 0.1, max: 15 },
      { at: 'listenHeartCal.showImage', label: '过程影像', kind: 'cycle', options: yesNo, when: () => chain() && extended !== 'pairs' && !(teacher && extended) },
      // Only of a question that is shown as a whole.
      { at: 'listenHeartCal.columnRow', label: '算式类型', kind: 'cycle', options: layouts, when: ({ mode, listenHeartCal }) => whole() && written.includes(mode) && listenHeartCal.isHideQuestion },
    ] },

    { when: way('闪电算'), fields: [
      {
        at: 'lightningCal.stayduration',
        label: ({ lightningCal }) => lightningCal.disturb.endsWith('Radiation') ? '放射时长' : v2 ? '展示时长' : '停留时长',
        ...seconds,
        min: 0.1,
        max: 10,
      },
      { at: 'lightningCal.duration', label: '间隔时长', ...seconds, min: 0, max: 15, when: pausing },
      { at: 'lightningCal.imagestrokes', ...images, when: beads, locked: ({ lightningCal }) => lightningCal.twins },
      { at: 'lightningCal.showImage', label: '过程影像', kind: 'cycle', options: yesNo, when: chain },
      { at: 'lightningCal.rollupduration', label: '滚动时长', ...seconds, min: 0.1, max: 10, when: ({ lightningCal }) => chain() && !teacher && lightningCal.disturb === 'roll' },
      {
        at: 'lightningCal.disturb',
        label: '干扰模式',
        kind: 'cycle',
        options: ({ lightningCal }) => v2 || (twins && !lightningCal.twins && !lightningCal.imagestrokes) ? distractions : distractions.slice(0, 2),
        when: ({ lightningCal }) => !(teacher && lightningCal.twins),
      },
      { at: 'lightningCal.twins', label: '一脑双算', kind: 'cycle', options: yesNo, when: () => !!twins, locked: ({ lightningCal }) => lightningCal.imagestrokes > 0 },
      { at: 'lightningCal.columnRow', label: '算式类型', kind: 'cycle', options: layouts, when: whole },
    ] },

    { when: way('马拉松'), fields: [
      { at: 'marathon.rollupdirect', label: '算式类型', kind: 'cycle', options: directions, when: () => chain() && (!teacher || laidOut.includes('马拉松')) },
      { at: 'marathon.rollupduration', label: '配速', ...seconds, min: 0.1, max: 15 },
      { at: 'marathon.imagestrokes', ...images, when: ({ marathon }) => beads() && marathon.rollupdirect === 'column' },
      { at: 'marathon.columnRow', label: '算式类型', kind: 'cycle', options: layouts, when: whole },
    ] },

    { at: 'watchBeadCal.columnRow', label: '算式类型', kind: 'cycle', options: layouts, when: ({ mode }) => mode === '看珠算' && laidOut.includes('看珠算') },
  ]
}

/** For a teacher's tasks with questions made on the device. */
function deviceFields({ kind, strokes, twins, rolling }: Questions): Fields<ModeCfgParams> {
  const chain = () => kind === 'chain'
  const beads = () => chain() && strokes > 0
  const way = (...ways: TrainingMode[]) => ({ mode }: ModeCfgParams) => ways.includes(mode)
  const images = { label: '影像笔数', kind: 'number', min: 0, max: strokes, stepped: true } as const
  const layout = { label: '算式类型', kind: 'cycle', options: layouts, when: () => kind === 'whole' } as const

  return [
    { when: way('看心算'), fields: [
      { at: 'watchHeartCal.imagestrokes', ...images, when: beads },
      { at: 'watchHeartCal.rollupdirect', label: rolling ? '滚动方向' : '是否滚动', kind: 'cycle', options: rolling === 'must' ? directions : [...directions, still], when: chain },
      { at: 'watchHeartCal.columnRow', ...layout },
      { at: 'watchHeartCal.rollupduration', label: ({ watchHeartCal }) => chain() && watchHeartCal.rollupdirect !== 'default' ? '滚动时长' : '停留时长', ...seconds, min: 0.1, max: 15 },
    ] },
    { when: way('听心算'), fields: [
      { at: 'listenHeartCal.showImage', label: '过程影像', kind: 'cycle', options: yesNo, when: chain },
      { at: 'listenHeartCal.columnRow', ...layout, when: ({ listenHeartCal }) => kind === 'whole' && listenHeartCal.isHideQuestion },
      { at: 'listenHeartCal.duration', label: chain() ? '报数间隔' : '停留时长', ...seconds, min: 0.1, max: 15 },
      { at: 'listenHeartCal.speechspeed', label: '语速', kind: 'cycle', options: spokenSpeeds },
      { at: 'listenHeartCal.isHideQuestion', label: '显示题目', kind: 'cycle', options: yesNo },
    ] },
    { when: way('闪电算'), fields: [
      { at: 'lightningCal.twins', label: '一脑双算', kind: 'cycle', options: yesNo, when: () => !!twins, locked: ({ lightningCal }) => lightningCal.imagestrokes > 0 },
      { at: 'lightningCal.columnRow', ...layout },
      { at: 'lightningCal.stayduration', label: ({ lightningCal }) => lightningCal.disturb.endsWith('Radiation') ? '放射时长' : '展示时长', ...seconds, min: 0.1, max: 10 },
      { at: 'lightningCal.duration', label: '间隔时长', ...seconds, min: 0, max: 15, when: pausing },
      { at: 'lightningCal.disturb', label: '干扰模式', kind: 'cycle', options: ({ lightningCal }) => twins && !lightningCal.imagestrokes ? distractions : distractions.slice(0, 2), when: ({ lightningCal }) => !lightningCal.twins },
      { at: 'lightningCal.showImage', label: '过程影像', kind: 'cycle', options: yesNo, when: chain },
      { at: 'lightningCal.imagestrokes', ...images, when: beads, locked: ({ lightningCal }) => lightningCal.twins },
    ] },
    { when: way('马拉松'), fields: [
      { at: 'marathon.rollupdirect', label: '算式类型', kind: 'cycle', options: directions, when: chain },
      { at: 'marathon.imagestrokes', ...images, when: ({ marathon }) => beads() && marathon.rollupdirect === 'column' },
      { at: 'marathon.columnRow', ...layout },
      { at: 'marathon.rollupduration', label: '配速', ...seconds, min: 0.1, max: 15 },
    ] },
    { when: way('看珠算'), fields: [{ at: 'watchBeadCal.columnRow', ...layout }] },
  ]
}

/** Settings that don't go together give way to the one that was just chosen. */
function settle(v2: boolean, teacher: boolean): Form<ModeCfgParams>['settle'] {
  return ({ watchHeartCal, listenHeartCal, lightningCal, marathon }, changed) => {
    const calm = () => plain(lightningCal.disturb) || (lightningCal.disturb = 'number')

    if (changed === 'lightningCal.twins' && lightningCal.twins) {
      lightningCal.imagestrokes = 0
      calm()
    }
    if (changed === 'lightningCal.imagestrokes' && lightningCal.imagestrokes > 0) {
      Object.assign(lightningCal, { twins: false, showImage: false })
      calm()
    }
    if (changed === 'lightningCal.showImage' && lightningCal.showImage)
      Object.assign(lightningCal, { imagestrokes: 0, disturb: 'none' })
    if (changed === 'lightningCal.disturb' && !plain(lightningCal.disturb))
      lightningCal.showImage = false
    if (changed === 'listenHeartCal.showImage' && listenHeartCal.showImage && !teacher)
      listenHeartCal.isHideQuestion = false
    if (changed === 'watchHeartCal.imagestrokes' && watchHeartCal.imagestrokes > 0)
      watchHeartCal.rollupdirect = v2 ? 'default' : 'column'
    if (changed === 'watchHeartCal.rollupdirect' && watchHeartCal.rollupdirect !== 'column')
      watchHeartCal.imagestrokes = 0
    if (changed === 'marathon.rollupdirect' && marathon.rollupdirect !== 'column' && !(teacher && v2))
      marathon.imagestrokes = 0
  }
}

/** The settings of the chosen way, for questions of a kind. */
export function askingForm(questions: Questions, v2: boolean, teacher = false) {
  return {
    fields: teacher && !v2 ? deviceFields(questions) : fields(questions, v2, teacher),
    settle: settle(v2, teacher),
  }
}

/** No more numbers are shown as beads than a question has. */
export function holdStrokes({ watchHeartCal, lightningCal, marathon }: ModeCfgParams, { strokes }: Questions) {
  for (const block of [watchHeartCal, lightningCal, marathon])
    block.imagestrokes = Math.min(block.imagestrokes, strokes)
}

/** The drill that runs, as the chosen way asks these questions. */
export function drillFor(asking: ModeCfgParams, { kind, written }: Questions) {
  const way = trainingModes.find(({ text }) => text === asking.mode)!
  return {
    ...{ calcType: way.calcType, options: asking[way.block] } as DrillAndOptions,
    isColumnRow: written.includes(asking.mode),
    ...kind === 'factors' && { isRepeatMulti: true },
    ...'isListen' in way && { isListen: true },
  }
}
