/**
 * How questions are asked: the way, and the settings of each way. Every form that leaves this open says what its
 * questions are like, and the settings follow from that. A child has another form for them than a teacher, and questions
 * made on the device another one than those of the service: what differs between the four stands with each setting.
 */
import type { Field, Form, OpenForm, Questions, Side } from './form'
import type { DisturbMode, DrillAndOptions } from '@/config/drills'
import type { ModeCfgParams, TrainingMode } from '@/config/trainingModes'
import { isV2 } from '@/config/exercise'
import { localModes, serviceModes, teacherModes, trainingModes } from '@/config/trainingModes'
import { setAt, shown, valueAt } from './form'
import { listed, speechRates, yesNo } from './options'

const layout = { label: '算式类型', kind: 'cycle', options: listed(['row', '横'], ['column', '竖']) } as const
const directions = listed(['column', '竖'], ['row', '横'])
const still = { value: 'default', label: '无' }
const distractions = listed(['none', '无'], ['number', '数字'], ['barrier', '屏障'], ['insideRadiation', '内放'], ['exteriorRadiation', '外放'], ['roll', '滚动'])
const spokenSpeeds = ['慢', '中', '快', '很快'].map((label, value) => ({ value, label }))
const seconds = { after: '秒', kind: 'number', min: 0.1, max: 15, step: 0.1, stepped: true } as const
const plain = (disturb: DisturbMode) => disturb === 'none' || disturb === 'number'

function settings({ kind, written, layouts = ['看心算'], strokes, twins = false, rolling, extended }: Questions, v2: boolean, teacher: boolean): Field<ModeCfgParams>[] {
  /** For questions of the device and for those of the service: a child's, then a teacher's. */
  const by = <T>(device: [T, T], service: [T, T]) => (v2 ? service : device)[teacher ? 1 : 0]

  const [chain, whole] = [kind === 'chain', kind === 'whole']
  const laidOut = (mode: TrainingMode) => layouts.includes(mode)
  const rolls = chain && !written.includes('看心算')
  /** Without numbers to count there is nothing to choose. */
  const beads = chain && strokes > 0
  const images = { label: '影像笔数', kind: 'number', min: 0, max: strokes, stepped: true } as const

  return [
    { at: 'watchHeartCal.rollupdirect', label: rolling ? '滚动方向' : '是否滚动', kind: 'cycle', options: rolling === 'must' ? directions : [...directions, still], when: by([rolls, rolls], [whole, false]) },
    { at: 'watchHeartCal.columnRow', ...layout, when: by([laidOut('看心算'), laidOut('看心算')], [chain, laidOut('看心算')]) },
    { at: 'watchHeartCal.rollupduration', label: ({ watchHeartCal }) => by(['展示时长', chain && watchHeartCal.rollupdirect !== 'default' ? '滚动时长' : '停留时长'], ['展示时长', '展示时长']), ...seconds },
    { at: 'watchHeartCal.imagestrokes', ...images, when: beads && (v2 ? ({ watchHeartCal }) => watchHeartCal.columnRow === 'column' : rolls) },

    { at: 'listenHeartCal.speechspeed', label: '语速', kind: 'cycle', options: v2 ? speechRates : spokenSpeeds },
    // The setting's name says the opposite: it shows the question.
    { at: 'listenHeartCal.isHideQuestion', label: '显示题目', kind: 'cycle', options: yesNo, when: !extended },
    { at: 'listenHeartCal.duration', label: chain ? by(['间隔时长', '报数间隔'], ['报数间隔', '报数间隔']) : by(['停留时长', '停留时长'], ['停留时长', '报数间隔']), ...seconds, min: v2 ? 0 : 0.1 },
    { at: 'listenHeartCal.showImage', label: '过程影像', kind: 'cycle', options: yesNo, when: chain && (teacher ? !extended : extended !== 'pairs') },
    { at: 'listenHeartCal.columnRow', ...layout, when: by([whole, whole], [whole, false]) },

    { at: 'lightningCal.stayduration', label: ({ lightningCal }) => lightningCal.disturb.endsWith('Radiation') ? '放射时长' : by(['停留时长', '展示时长'], ['展示时长', '展示时长']), ...seconds, max: 10 },
    { at: 'lightningCal.duration', label: '间隔时长', ...seconds, min: 0 },
    { at: 'lightningCal.imagestrokes', ...images, when: beads, locked: ({ lightningCal }) => twins && lightningCal.twins },
    { at: 'lightningCal.showImage', label: '过程影像', kind: 'cycle', options: yesNo, when: chain },
    {
      at: 'lightningCal.disturb',
      label: '干扰模式',
      kind: 'cycle',
      options: ({ lightningCal }) => v2 || (twins && !lightningCal.twins && !lightningCal.imagestrokes) ? distractions : distractions.filter(({ value }) => plain(value as DisturbMode)),
      when: ({ lightningCal }) => !(teacher && twins && lightningCal.twins),
    },
    { at: 'lightningCal.twins', label: '一脑双算', kind: 'cycle', options: yesNo, when: twins, locked: ({ lightningCal }) => lightningCal.imagestrokes > 0 },
    { at: 'lightningCal.columnRow', ...layout, when: whole },
    // Last, so that it moves none of the others when it comes.
    { at: 'lightningCal.rollupduration', label: '滚动时长', ...seconds, max: 10, when: chain && !teacher && (({ lightningCal }) => lightningCal.disturb === 'roll') },

    { at: 'marathon.rollupdirect', label: '算式类型', kind: 'cycle', options: directions, when: by([chain, chain], [chain, chain && laidOut('马拉松')]) },
    { at: 'marathon.rollupduration', label: '配速', ...seconds },
    { at: 'marathon.imagestrokes', ...images, when: beads && (({ marathon }) => marathon.rollupdirect === 'column') },
    { at: 'marathon.columnRow', ...layout, when: whole },

    { at: 'watchBeadCal.columnRow', ...layout, when: laidOut('看珠算') },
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
      lightningCal.twins = false
      calm()
    }
    if (changed === 'lightningCal.showImage' && lightningCal.showImage)
      Object.assign(lightningCal, { imagestrokes: 0, disturb: 'none' })
    if (changed === 'lightningCal.disturb' && !plain(lightningCal.disturb))
      Object.assign(lightningCal, { imagestrokes: 0, showImage: false })
    if (changed === 'listenHeartCal.showImage' && listenHeartCal.showImage && !teacher)
      listenHeartCal.isHideQuestion = false
    if (changed === 'watchHeartCal.imagestrokes' && watchHeartCal.imagestrokes > 0)
      watchHeartCal.rollupdirect = v2 ? 'default' : 'column'
    if (changed === 'watchHeartCal.rollupdirect' && watchHeartCal.rollupdirect !== 'column')
      watchHeartCal.imagestrokes = 0
    if (changed === 'marathon.rollupdirect' && marathon.rollupdirect !== 'column')
      marathon.imagestrokes = 0
  }
}

const wayOf = (mode: TrainingMode) => trainingModes.find(({ text }) => text === mode)!

/** The settings of the chosen way, for questions of a kind. */
export function askingForm(questions: Questions, v2: boolean, teacher = false): Pick<Form<ModeCfgParams>, 'fields' | 'settle'> {
  const all = settings(questions, v2, teacher)
  return {
    fields: trainingModes.map(({ text, block }) => ({ when: ({ mode }) => mode === text, fields: all.filter(({ at }) => at.startsWith(`${block}.`)) })),
    settle: settle(v2, teacher),
  }
}

/** Whether a child's settings of a way can fill a line of three, whatever is chosen about them. */
export function fillsLine(questions: Questions, v2: boolean, mode: TrainingMode) {
  return settings(questions, v2, false).filter(({ at, when }) => when !== false && at.startsWith(`${wayOf(mode).block}.`)).length > 2
}

/** No more numbers are shown as beads than a question has. */
export function holdStrokes({ watchHeartCal, lightningCal, marathon }: ModeCfgParams, { strokes }: Questions) {
  for (const block of [watchHeartCal, lightningCal, marathon])
    block.imagestrokes = Math.min(block.imagestrokes, strokes)
}

/** What a form begins with, when it opens on this record. */
export function freshAsking<R extends object>(form: Form<R>, record: R, side: Side): ModeCfgParams {
  // Nobody sees the time limit of a single drill: it is two minutes sharp.
  const asking = form.drill ? localModes() : side === 'teacher' ? teacherModes(isV2(form.mode)) : isV2(form.mode) ? serviceModes() : localModes()
  form.arrange?.(asking, record)
  return asking
}

/** What was chosen on a form and can be seen there. All else stands as in a fresh one, whatever was chosen before it was hidden. */
export function seenAsking<R extends object>(form: OpenForm<R>, record: R, asking: ModeCfgParams, side: Side): ModeCfgParams {
  const { mode, numberOfQuestion, duration, lifeNumbers } = asking
  const seen = { ...freshAsking(form, record, side), mode, numberOfQuestion, duration, lifeNumbers }
  const questions = form.questions(record)
  const { fields } = askingForm(questions, isV2(form.mode), side === 'teacher')
  for (const { at } of shown(fields, asking)) {
    setAt(seen, at, valueAt(asking, at))
    // A product can't roll. It is written in the direction that was chosen for it, if any was.
    const { rollupdirect } = asking.watchHeartCal
    if (at === 'watchHeartCal.rollupdirect' && questions.kind === 'whole' && rollupdirect !== 'default')
      seen.watchHeartCal.columnRow = rollupdirect
  }
  return seen
}

/** The drill that runs, as the chosen way asks these questions. */
export function drillFor(asking: ModeCfgParams, { kind, written }: Questions) {
  const way = wayOf(asking.mode)
  return {
    ...{ calcType: way.calcType, options: asking[way.block] } as DrillAndOptions,
    isColumnRow: written.includes(asking.mode),
    ...kind === 'factors' && { isRepeatMulti: true },
    ...'isListen' in way && { isListen: true },
  }
}
