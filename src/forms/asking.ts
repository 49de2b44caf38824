/**
 * The form for the settings of the training modes (看心算, 听心算, …). It is shown below the form of a drill.
 *
 * The visible settings depend on the questions, on the edition (student or teacher), and on whether the questions are
 * generated on the device or by the question service.
 */
import type { Field, Form, MultiModeForm, QuestionProperties, Role } from './form'
import type { DisturbMode, DrillAndOptions } from '@/config/drills'
import type { CalcCfg } from '@/config/exercise'
import type { TrainingMode, TrainingModeSettings } from '@/config/trainingModes'
import { isV2 } from '@/config/exercise'
import { localModes, serviceModes, teacherModes, trainingModes } from '@/config/trainingModes'
import { setValueAt, shown, valueAt } from './form'
import { createOptions, speechRateOptions, yesNoOptions } from './options'

const layoutField = { label: '算式类型', kind: 'cycle', options: createOptions(['row', '横'], ['column', '竖']) } as const
const directionOptions = createOptions(['column', '竖'], ['row', '横'])
const noScrolling = { value: 'default', label: '无' }
const distractionOptions = createOptions(['none', '无'], ['number', '数字'], ['barrier', '屏障'], ['insideRadiation', '内放'], ['exteriorRadiation', '外放'], ['roll', '滚动'])
const speechSpeedOptions = ['慢', '中', '快', '很快'].map((label, value) => ({ value, label }))
const secondsField = { after: '秒', kind: 'number', min: 0.1, max: 15, step: 0.1, stepped: true } as const
const isSimpleDistraction = (disturb: DisturbMode) => disturb === 'none' || disturb === 'number'

/** Returns the fields for the settings of all training modes. */
function createModeFields({ kind, written, layouts = ['看心算'], strokes, twins = false, scrolling, extended }: QuestionProperties, isFromService: boolean, isTeacher: boolean): Field<TrainingModeSettings>[] {
  /** Selects one of four values. Each pair is [value for the student edition, value for the teacher edition]. */
  const selectVariant = <T>(forDeviceQuestions: [T, T], forServiceQuestions: [T, T]) => (isFromService ? forServiceQuestions : forDeviceQuestions)[isTeacher ? 1 : 0]

  const [isAddSubtract, isWhole] = [kind === 'chain', kind === 'whole']
  const canChooseLayout = (mode: TrainingMode) => layouts.includes(mode)
  const canScroll = isAddSubtract && !written.includes('看心算')
  // `strokes` is the maximum number of operands shown as beads. If it is 0, there is nothing to choose.
  const canChooseBeads = isAddSubtract && strokes > 0
  const beadCountField = { label: '影像笔数', kind: 'number', min: 0, max: strokes, stepped: true } as const

  return [
    { at: 'watchHeartCal.rollupdirect', label: scrolling ? '滚动方向' : '是否滚动', kind: 'cycle', options: scrolling === 'must' ? directionOptions : [...directionOptions, noScrolling], when: selectVariant([canScroll, canScroll], [isWhole, false]) },
    { at: 'watchHeartCal.columnRow', ...layoutField, when: selectVariant([canChooseLayout('看心算'), canChooseLayout('看心算')], [isAddSubtract, canChooseLayout('看心算')]) },
    { at: 'watchHeartCal.rollupduration', label: ({ watchHeartCal }) => selectVariant(['展示时长', isAddSubtract && watchHeartCal.rollupdirect !== 'default' ? '滚动时长' : '停留时长'], ['展示时长', '展示时长']), ...secondsField },
    { at: 'watchHeartCal.imagestrokes', ...beadCountField, when: canChooseBeads && (isFromService ? ({ watchHeartCal }) => watchHeartCal.columnRow === 'column' : canScroll) },

    { at: 'listenHeartCal.speechspeed', label: '语速', kind: 'cycle', options: isFromService ? speechRateOptions : speechSpeedOptions },
    // The name `isHideQuestion` is misleading: `true` shows the question.
    { at: 'listenHeartCal.isHideQuestion', label: '显示题目', kind: 'cycle', options: yesNoOptions, when: !extended },
    { at: 'listenHeartCal.duration', label: isAddSubtract ? selectVariant(['间隔时长', '报数间隔'], ['报数间隔', '报数间隔']) : selectVariant(['停留时长', '停留时长'], ['停留时长', '报数间隔']), ...secondsField, min: isFromService ? 0 : 0.1 },
    { at: 'listenHeartCal.showImage', label: '过程影像', kind: 'cycle', options: yesNoOptions, when: isAddSubtract && (isTeacher ? !extended : extended !== 'pairs') },
    { at: 'listenHeartCal.columnRow', ...layoutField, when: selectVariant([isWhole, isWhole], [isWhole, false]) },

    { at: 'lightningCal.stayduration', label: ({ lightningCal }) => lightningCal.disturb.endsWith('Radiation') ? '放射时长' : selectVariant(['停留时长', '展示时长'], ['展示时长', '展示时长']), ...secondsField, max: 10 },
    { at: 'lightningCal.duration', label: '间隔时长', ...secondsField, min: 0 },
    { at: 'lightningCal.imagestrokes', ...beadCountField, when: canChooseBeads, locked: ({ lightningCal }) => twins && lightningCal.twins },
    { at: 'lightningCal.showImage', label: '过程影像', kind: 'cycle', options: yesNoOptions, when: isAddSubtract },
    {
      at: 'lightningCal.disturb',
      label: '干扰模式',
      kind: 'cycle',
      options: ({ lightningCal }) => isFromService || (twins && !lightningCal.twins && !lightningCal.imagestrokes) ? distractionOptions : distractionOptions.filter(({ value }) => isSimpleDistraction(value as DisturbMode)),
      when: ({ lightningCal }) => !(isTeacher && twins && lightningCal.twins),
    },
    { at: 'lightningCal.twins', label: '一脑双算', kind: 'cycle', options: yesNoOptions, when: twins, locked: ({ lightningCal }) => lightningCal.imagestrokes > 0 },
    { at: 'lightningCal.columnRow', ...layoutField, when: isWhole },
    // The last of the 闪电算 fields, so that the other fields don't move when this field appears.
    { at: 'lightningCal.rollupduration', label: '滚动时长', ...secondsField, max: 10, when: isAddSubtract && !isTeacher && (({ lightningCal }) => lightningCal.disturb === 'roll') },

    { at: 'marathon.rollupdirect', label: '算式类型', kind: 'cycle', options: directionOptions, when: selectVariant([isAddSubtract, isAddSubtract], [isAddSubtract, isAddSubtract && canChooseLayout('马拉松')]) },
    { at: 'marathon.rollupduration', label: '配速', ...secondsField },
    { at: 'marathon.imagestrokes', ...beadCountField, when: canChooseBeads && (({ marathon }) => marathon.rollupdirect === 'column') },
    { at: 'marathon.columnRow', ...layoutField, when: isWhole },

    { at: 'watchBeadCal.columnRow', ...layoutField, when: canChooseLayout('看珠算') },
  ]
}

/** Returns a function that resets the settings that conflict with the setting that the user has just changed. */
function createCorrection(isFromService: boolean, isTeacher: boolean): Form<TrainingModeSettings>['correctChoices'] {
  return ({ watchHeartCal, listenHeartCal, lightningCal, marathon }, changed) => {
    const simplifyDistraction = () => isSimpleDistraction(lightningCal.disturb) || (lightningCal.disturb = 'number')

    if (changed === 'lightningCal.twins' && lightningCal.twins) {
      lightningCal.imagestrokes = 0
      simplifyDistraction()
    }
    if (changed === 'lightningCal.imagestrokes' && lightningCal.imagestrokes > 0) {
      lightningCal.twins = false
      simplifyDistraction()
    }
    if (changed === 'lightningCal.showImage' && lightningCal.showImage)
      Object.assign(lightningCal, { imagestrokes: 0, disturb: 'none' })
    if (changed === 'lightningCal.disturb' && !isSimpleDistraction(lightningCal.disturb))
      Object.assign(lightningCal, { imagestrokes: 0, showImage: false })
    if (changed === 'listenHeartCal.showImage' && listenHeartCal.showImage && !isTeacher)
      listenHeartCal.isHideQuestion = false
    if (changed === 'watchHeartCal.imagestrokes' && watchHeartCal.imagestrokes > 0)
      watchHeartCal.rollupdirect = isFromService ? 'default' : 'column'
    if (changed === 'watchHeartCal.rollupdirect' && watchHeartCal.rollupdirect !== 'column')
      watchHeartCal.imagestrokes = 0
    if (changed === 'marathon.rollupdirect' && marathon.rollupdirect !== 'column')
      marathon.imagestrokes = 0
  }
}

const findTrainingMode = (mode: TrainingMode) => trainingModes.find(({ text }) => text === mode)!

type TrainingModeSettingsForm = Pick<Form<TrainingModeSettings>, 'fields' | 'correctChoices'>

/** Returns the form for the settings of the selected training mode. Its fields depend on the questions. */
export function askingForm(questions: QuestionProperties, isFromService: boolean, isTeacher = false): TrainingModeSettingsForm {
  const allFields = createModeFields(questions, isFromService, isTeacher)
  return {
    fields: trainingModes.map(({ text, block }) => ({ when: ({ mode }) => mode === text, fields: allFields.filter(({ at }) => at.startsWith(`${block}.`)) })),
    correctChoices: createCorrection(isFromService, isTeacher),
  }
}

/** Returns whether the student edition can show three or more settings for this mode. Three settings fill a line. */
export function hasAtLeastThreeSettings(questions: QuestionProperties, isFromService: boolean, mode: TrainingMode): boolean {
  return createModeFields(questions, isFromService, false).filter(({ at, when }) => when !== false && at.startsWith(`${findTrainingMode(mode).block}.`)).length > 2
}

/** Limits how many operands are shown as beads to the maximum that the questions allow. */
export function holdStrokes({ watchHeartCal, lightningCal, marathon }: TrainingModeSettings, { strokes: maxOperandsAsBeads }: QuestionProperties): void {
  for (const settings of [watchHeartCal, lightningCal, marathon])
    settings.imagestrokes = Math.min(settings.imagestrokes, maxOperandsAsBeads)
}

/** Returns the training mode settings with which a form opens. */
export function createDefaultModeSettings<R extends object>(form: Form<R>, record: R, role: Role): TrainingModeSettings {
  // The form of a single drill doesn't show the time limit, so it must be exactly 2 minutes, as in `localModes()`.
  const modeSettings = form.drill ? localModes() : role === 'teacher' ? teacherModes(isV2(form.mode)) : isV2(form.mode) ? serviceModes() : localModes()
  form.arrange?.(modeSettings, record)
  return modeSettings
}

/**
 * Returns the training mode settings that a drill uses: the values of the visible fields, and default values for
 * everything that the form hides. The number of questions and the limits are copied too.
 */
export function copyVisibleModeSettings<R extends object>(form: MultiModeForm<R>, record: R, modeSettings: TrainingModeSettings, role: Role): TrainingModeSettings {
  const { mode, numberOfQuestion, duration, lifeNumbers } = modeSettings
  const copiedSettings = { ...createDefaultModeSettings(form, record, role), mode, numberOfQuestion, duration, lifeNumbers }
  const questions = form.questions(record)
  const { fields } = askingForm(questions, isV2(form.mode), role === 'teacher')
  for (const { at } of shown(fields, modeSettings)) {
    setValueAt(copiedSettings, at, valueAt(modeSettings, at))
    // A multiplication or division can't scroll. The direction that the user has chosen becomes its layout.
    const { rollupdirect } = modeSettings.watchHeartCal
    if (at === 'watchHeartCal.rollupdirect' && questions.kind === 'whole' && rollupdirect !== 'default')
      copiedSettings.watchHeartCal.columnRow = rollupdirect
  }
  return copiedSettings
}

/** Returns the part of a drill's configuration that depends on the selected training mode. */
export function createTrainingModeConfig(modeSettings: TrainingModeSettings, { kind, written }: QuestionProperties): DrillAndOptions & Pick<CalcCfg, 'isColumnRow' | 'isRepeatMulti' | 'isListen'> {
  const trainingMode = findTrainingMode(modeSettings.mode)
  return {
    ...{ calcType: trainingMode.calcType, options: modeSettings[trainingMode.block] } as DrillAndOptions,
    isColumnRow: written.includes(modeSettings.mode),
    ...kind === 'factors' && { isRepeatMulti: true },
    ...'isListen' in trainingMode && { isListen: true },
  }
}
