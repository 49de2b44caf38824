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

type ModeField = Field<TrainingModeSettings>

const layoutField = { label: '算式类型', kind: 'cycle', options: createOptions(['row', '横'], ['column', '竖']) } as const
const directionOptions = createOptions(['column', '竖'], ['row', '横'])
const noScrolling = { value: 'default', label: '无' }
const simpleDistractionOptions = createOptions(['none', '无'], ['number', '数字'])
const strongDistractionOptions = createOptions(['barrier', '屏障'], ['insideRadiation', '内放'], ['exteriorRadiation', '外放'], ['roll', '滚动'])
const yesNoField = { kind: 'cycle', options: yesNoOptions } as const
const speechSpeedOptions = ['慢', '中', '快', '很快'].map((label, value) => ({ value, label }))
const secondsField = { after: '秒', kind: 'number', min: 0.1, max: 15, step: 0.1, stepped: true } as const
const isSimpleDistraction = (disturb: DisturbMode) => disturb === 'none' || disturb === 'number'
const simplifyDistraction = (disturb: DisturbMode) => isSimpleDistraction(disturb) ? disturb : 'number'

interface ModeFieldOptions extends QuestionProperties { isFromService: boolean, isTeacher: boolean }

const canChooseLayout = ({ layouts = ['看心算'] }: QuestionProperties, mode: TrainingMode) => layouts.includes(mode)

// `strokes` is the maximum number of operands shown as beads. If it is 0, there is nothing to choose.
const canChooseBeads = ({ kind, strokes }: QuestionProperties) => kind === 'chain' && strokes > 0
const createBeadCountField = ({ strokes }: QuestionProperties) => ({ label: '影像笔数', kind: 'number', min: 0, max: strokes, stepped: true } as const)

function createWatchHeartCalFields(options: ModeFieldOptions): ModeField[] {
  const { kind, written, scrolling, isFromService, isTeacher } = options
  const isAddSubtract = kind === 'chain'
  const canScroll = isAddSubtract && !written.includes('看心算')
  const directions = scrolling === 'must' ? directionOptions : [...directionOptions, noScrolling]
  const hasDirection = isFromService ? kind === 'whole' && !isTeacher : canScroll
  const hasLayout = isFromService && !isTeacher ? isAddSubtract : canChooseLayout(options, '看心算')
  const getDurationLabel = ({ watchHeartCal }: TrainingModeSettings) => {
    if (isFromService || !isTeacher)
      return '展示时长'
    return isAddSubtract && watchHeartCal.rollupdirect !== 'default' ? '滚动时长' : '停留时长'
  }
  const isInColumn = ({ watchHeartCal }: TrainingModeSettings) => watchHeartCal.columnRow === 'column'
  return [
    { at: 'watchHeartCal.rollupdirect', label: scrolling ? '滚动方向' : '是否滚动', kind: 'cycle', options: directions, when: hasDirection },
    { at: 'watchHeartCal.columnRow', ...layoutField, when: hasLayout },
    { at: 'watchHeartCal.rollupduration', label: getDurationLabel, ...secondsField },
    { at: 'watchHeartCal.imagestrokes', ...createBeadCountField(options), when: canChooseBeads(options) && (isFromService ? isInColumn : canScroll) },
  ]
}

function createListenHeartCalFields({ kind, extended, isFromService, isTeacher }: ModeFieldOptions): ModeField[] {
  const isAddSubtract = kind === 'chain'
  const isServiceTeacher = isFromService && isTeacher
  const addSubtractDurationLabel = isFromService || isTeacher ? '报数间隔' : '间隔时长'
  const otherDurationLabel = isServiceTeacher ? '报数间隔' : '停留时长'
  const durationLabel = isAddSubtract ? addSubtractDurationLabel : otherDurationLabel
  const hasImage = isTeacher ? !extended : extended !== 'pairs'
  return [
    { at: 'listenHeartCal.speechspeed', label: '语速', kind: 'cycle', options: isFromService ? speechRateOptions : speechSpeedOptions },
    // The name `isHideQuestion` is misleading: `true` shows the question.
    { at: 'listenHeartCal.isHideQuestion', label: '显示题目', ...yesNoField, when: !extended },
    { at: 'listenHeartCal.duration', label: durationLabel, ...secondsField, min: isFromService ? 0 : 0.1 },
    { at: 'listenHeartCal.showImage', label: '过程影像', ...yesNoField, when: isAddSubtract && hasImage },
    { at: 'listenHeartCal.columnRow', ...layoutField, when: kind === 'whole' && !isServiceTeacher },
  ]
}

function createLightningCalFields(options: ModeFieldOptions): ModeField[] {
  const { kind, twins = false, isFromService, isTeacher } = options
  const isAddSubtract = kind === 'chain'
  const usualDurationLabel = isFromService || isTeacher ? '展示时长' : '停留时长'
  const getDurationLabel = ({ lightningCal }: TrainingModeSettings) =>
    lightningCal.disturb.endsWith('Radiation') ? '放射时长' : usualDurationLabel
  const hasTwins = ({ lightningCal }: TrainingModeSettings) => twins && lightningCal.twins
  const hasBeads = ({ lightningCal }: TrainingModeSettings) => lightningCal.imagestrokes > 0
  const hasScrollingDigits = ({ lightningCal }: TrainingModeSettings) => lightningCal.disturb === 'roll'
  const getDistractionOptions = (modeSettings: TrainingModeSettings) => {
    const allowsAll = isFromService || (twins && !hasTwins(modeSettings) && !hasBeads(modeSettings))
    return allowsAll ? [...simpleDistractionOptions, ...strongDistractionOptions] : simpleDistractionOptions
  }
  const canDistract = (modeSettings: TrainingModeSettings) => !(isTeacher && hasTwins(modeSettings))
  return [
    { at: 'lightningCal.stayduration', label: getDurationLabel, ...secondsField, max: 10 },
    { at: 'lightningCal.duration', label: '间隔时长', ...secondsField, min: 0 },
    { at: 'lightningCal.imagestrokes', ...createBeadCountField(options), when: canChooseBeads(options), locked: hasTwins },
    { at: 'lightningCal.showImage', label: '过程影像', ...yesNoField, when: isAddSubtract },
    { at: 'lightningCal.disturb', label: '干扰模式', kind: 'cycle', options: getDistractionOptions, when: canDistract },
    { at: 'lightningCal.twins', label: '一脑双算', ...yesNoField, when: twins, locked: hasBeads },
    { at: 'lightningCal.columnRow', ...layoutField, when: kind === 'whole' },
    // The last field, so that the other fields don't move when this field appears.
    { at: 'lightningCal.rollupduration', label: '滚动时长', ...secondsField, max: 10, when: isAddSubtract && !isTeacher && hasScrollingDigits },
  ]
}

function createMarathonFields(options: ModeFieldOptions): ModeField[] {
  const { kind, isFromService, isTeacher } = options
  const isInColumn = ({ marathon }: TrainingModeSettings) => marathon.rollupdirect === 'column'
  const canChooseDirection = kind === 'chain' && (!(isFromService && isTeacher) || canChooseLayout(options, '马拉松'))
  return [
    { at: 'marathon.rollupdirect', label: '算式类型', kind: 'cycle', options: directionOptions, when: canChooseDirection },
    { at: 'marathon.rollupduration', label: '配速', ...secondsField },
    { at: 'marathon.imagestrokes', ...createBeadCountField(options), when: canChooseBeads(options) && isInColumn },
    { at: 'marathon.columnRow', ...layoutField, when: kind === 'whole' },
  ]
}

/** For each part of the training mode settings, a function that creates its fields. */
const fieldCreators: Record<typeof trainingModes[number]['block'], (options: ModeFieldOptions) => ModeField[]> = {
  watchHeartCal: createWatchHeartCalFields,
  listenHeartCal: createListenHeartCalFields,
  lightningCal: createLightningCalFields,
  marathon: createMarathonFields,
  watchBeadCal: options => [{ at: 'watchBeadCal.columnRow', ...layoutField, when: canChooseLayout(options, '看珠算') }],
  drawBead: () => [],
}

/** Returns a function that resets the settings that conflict with the setting that the user has just changed. */
function createCorrection(isFromService: boolean, isTeacher: boolean): Form<TrainingModeSettings>['correctChoices'] {
  return ({ watchHeartCal, listenHeartCal, lightningCal, marathon }, changed) => {
    if (changed === 'lightningCal.twins' && lightningCal.twins)
      Object.assign(lightningCal, { imagestrokes: 0, disturb: simplifyDistraction(lightningCal.disturb) })
    if (changed === 'lightningCal.imagestrokes' && lightningCal.imagestrokes > 0)
      Object.assign(lightningCal, { twins: false, disturb: simplifyDistraction(lightningCal.disturb) })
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
  return {
    fields: trainingModes.map(({ text, block }) => ({
      when: ({ mode }) => mode === text,
      fields: fieldCreators[block]({ ...questions, isFromService, isTeacher }),
    })),
    correctChoices: createCorrection(isFromService, isTeacher),
  }
}

/** Returns whether the student edition can show three or more settings for this mode. Three settings fill a line. */
export function hasAtLeastThreeSettings(questions: QuestionProperties, isFromService: boolean, mode: TrainingMode): boolean {
  const { block } = findTrainingMode(mode)
  const fields = fieldCreators[block]({ ...questions, isFromService, isTeacher: false })
  return fields.filter(({ when }) => when !== false).length >= 3
}

/** Limits how many operands are shown as beads to the maximum that the questions allow. */
export function holdStrokes({ watchHeartCal, lightningCal, marathon }: TrainingModeSettings, { strokes: maxOperandsAsBeads }: QuestionProperties): void {
  for (const settings of [watchHeartCal, lightningCal, marathon])
    settings.imagestrokes = Math.min(settings.imagestrokes, maxOperandsAsBeads)
}

function createInitialModeSettings({ drill, mode }: Form<any>, role: Role): TrainingModeSettings {
  // The form of a single drill doesn't show the time limit, so it must be exactly 2 minutes, as in `localModes()`.
  if (drill)
    return localModes()
  if (role === 'teacher')
    return teacherModes(isV2(mode))
  return isV2(mode) ? serviceModes() : localModes()
}

/** Returns the training mode settings with which a form opens. */
export function createDefaultModeSettings<R extends object>(form: Form<R>, record: R, role: Role): TrainingModeSettings {
  const modeSettings = createInitialModeSettings(form, role)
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
  const visiblePaths = shown(fields, modeSettings).map(({ at }) => at)
  for (const path of visiblePaths)
    setValueAt(copiedSettings, path, valueAt(modeSettings, path))
  // A multiplication or division can't scroll. The direction that the user has chosen becomes its layout.
  const { rollupdirect } = modeSettings.watchHeartCal
  if (questions.kind === 'whole' && visiblePaths.includes('watchHeartCal.rollupdirect') && rollupdirect !== 'default')
    copiedSettings.watchHeartCal.columnRow = rollupdirect
  return copiedSettings
}

/** Returns the part of a drill's configuration that depends on the selected training mode. */
export function createTrainingModeConfig(modeSettings: TrainingModeSettings, { kind, written }: QuestionProperties): DrillAndOptions & Pick<CalcCfg, 'isColumnRow' | 'isRepeatMulti' | 'isListen'> {
  const trainingMode = findTrainingMode(modeSettings.mode)
  const drill = { calcType: trainingMode.calcType, options: modeSettings[trainingMode.block] } as DrillAndOptions
  return {
    ...drill,
    isColumnRow: written.includes(modeSettings.mode),
    ...kind === 'factors' && { isRepeatMulti: true },
    ...'isListen' in trainingMode && { isListen: true },
  }
}
