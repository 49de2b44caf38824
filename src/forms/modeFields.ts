/**
 * The fields for the settings of each training mode (看心算, 听心算, …).
 *
 * The visible fields depend on the questions, on the edition (student or teacher), and on whether the questions are
 * generated on the device or by the question service.
 *
 * A label has at most four characters. The student edition shows the settings in columns, and a longer label would move
 * its control out of the column. On a laptop, a line has space for three settings, and most forms have space for two
 * lines. `npm test -- screenSizes` reports a form that has become too tall.
 */
import type { Field } from './fieldTypes'
import type { QuestionProperties } from './formTypes'
import type { TrainingMode, trainingModes, TrainingModeSettings } from '@/config/trainingModes'
import { createOptions, speechRateOptions, yesNoOptions } from './options'

type ModeField = Field<TrainingModeSettings>

const layoutField = { label: '算式类型', kind: 'cycle', options: createOptions(['row', '横'], ['column', '竖']) } as const
const directionOptions = createOptions(['column', '竖'], ['row', '横'])
const noScrolling = { value: 'default', label: '无' }
const simpleDistractionOptions = createOptions(['none', '无'], ['number', '数字'])
const strongDistractionOptions = createOptions(['barrier', '屏障'], ['insideRadiation', '内放'], ['exteriorRadiation', '外放'], ['roll', '滚动'])
const allDistractionOptions = [...simpleDistractionOptions, ...strongDistractionOptions]
const yesNoField = { kind: 'cycle', options: yesNoOptions } as const
const speechSpeedOptions = ['慢', '中', '快', '很快'].map((label, value) => ({ value, label }))
const secondsField = { after: '秒', kind: 'number', min: 0.1, max: 15, step: 0.1, stepped: true } as const

interface ModeFieldOptions extends QuestionProperties { isFromService: boolean, isTeacher: boolean }

const canChooseLayout = ({ layouts = ['看心算'] }: QuestionProperties, mode: TrainingMode) => layouts.includes(mode)

// `strokes` is the maximum number of operands shown as beads. If it is 0, there is nothing to choose.
const canChooseBeads = ({ kind, strokes }: QuestionProperties) => kind === 'chain' && strokes > 0
const createBeadCountField = ({ strokes }: QuestionProperties) => ({ label: '影像笔数', kind: 'number', min: 0, max: strokes, stepped: true } as const)

function createScrollDirectionField({ scrolling }: QuestionProperties) {
  const options = scrolling === 'must' ? directionOptions : [...directionOptions, noScrolling]
  return { path: 'watchHeartCal.rollupdirect', label: scrolling ? '滚动方向' : '是否滚动', kind: 'cycle', options } as const
}

/** Creates the 看心算 fields for questions that are generated on the device. Only add-subtract questions can scroll. */
function createWatchFieldsForDevice(options: ModeFieldOptions): ModeField[] {
  const { kind, written, isTeacher } = options
  const canScroll = kind === 'chain' && !written.includes('看心算')
  const getTeacherDurationLabel = ({ watchHeartCal }: TrainingModeSettings) =>
    kind === 'chain' && watchHeartCal.rollupdirect !== 'default' ? '滚动时长' : '停留时长'
  return [
    { ...createScrollDirectionField(options), when: canScroll },
    { path: 'watchHeartCal.columnRow', ...layoutField, when: canChooseLayout(options, '看心算') },
    { path: 'watchHeartCal.rollupduration', label: isTeacher ? getTeacherDurationLabel : '展示时长', ...secondsField },
    { path: 'watchHeartCal.imagestrokes', ...createBeadCountField(options), when: canScroll && canChooseBeads(options) },
  ]
}

/** Creates the 看心算 fields for questions from the question service. */
function createWatchFieldsForService(options: ModeFieldOptions): ModeField[] {
  const { kind, isTeacher } = options
  const isInColumn = ({ watchHeartCal }: TrainingModeSettings) => watchHeartCal.columnRow === 'column'
  return [
    // The direction that a child selects for a multiplication or division becomes its layout.
    { ...createScrollDirectionField(options), when: kind === 'whole' && !isTeacher },
    { path: 'watchHeartCal.columnRow', ...layoutField, when: isTeacher ? canChooseLayout(options, '看心算') : kind === 'chain' },
    { path: 'watchHeartCal.rollupduration', label: '展示时长', ...secondsField },
    { path: 'watchHeartCal.imagestrokes', ...createBeadCountField(options), when: canChooseBeads(options) && isInColumn },
  ]
}

function getListeningDurationLabel({ kind, isFromService, isTeacher }: ModeFieldOptions): string {
  if (isFromService && isTeacher)
    return '报数间隔'
  if (kind !== 'chain')
    return '停留时长'
  return isFromService || isTeacher ? '报数间隔' : '间隔时长'
}

function createListenHeartCalFields(options: ModeFieldOptions): ModeField[] {
  const { kind, extended, isFromService, isTeacher } = options
  const canShowBeads = !extended || (extended === 'loop' && !isTeacher)
  return [
    { path: 'listenHeartCal.speechspeed', label: '语速', kind: 'cycle', options: isFromService ? speechRateOptions : speechSpeedOptions },
    // The name `isHideQuestion` is misleading: `true` shows the question.
    { path: 'listenHeartCal.isHideQuestion', label: '显示题目', ...yesNoField, when: !extended },
    { path: 'listenHeartCal.duration', label: getListeningDurationLabel(options), ...secondsField, min: isFromService ? 0 : 0.1 },
    { path: 'listenHeartCal.showImage', label: '过程影像', ...yesNoField, when: kind === 'chain' && canShowBeads },
    { path: 'listenHeartCal.columnRow', ...layoutField, when: kind === 'whole' && !(isFromService && isTeacher) },
  ]
}

function createLightningCalFields(options: ModeFieldOptions): ModeField[] {
  const { kind, twins: canHaveTwins = false, isFromService, isTeacher } = options
  const isAddSubtract = kind === 'chain'
  const hasTwins = ({ lightningCal }: TrainingModeSettings) => canHaveTwins && lightningCal.twins
  const hasBeads = ({ lightningCal }: TrainingModeSettings) => lightningCal.imagestrokes > 0
  const canDistract = (modeSettings: TrainingModeSettings) => !isTeacher || !hasTwins(modeSettings)
  const hasScrollingDigits = ({ lightningCal }: TrainingModeSettings) => lightningCal.disturb === 'roll'

  function getDurationLabel({ lightningCal }: TrainingModeSettings) {
    if (lightningCal.disturb.endsWith('Radiation'))
      return '放射时长'
    return isFromService || isTeacher ? '展示时长' : '停留时长'
  }

  function getDistractionOptions(modeSettings: TrainingModeSettings) {
    if (isFromService)
      return allDistractionOptions
    const allowsStrongDistraction = canHaveTwins && !hasTwins(modeSettings) && !hasBeads(modeSettings)
    return allowsStrongDistraction ? allDistractionOptions : simpleDistractionOptions
  }

  return [
    { path: 'lightningCal.stayduration', label: getDurationLabel, ...secondsField, max: 10 },
    { path: 'lightningCal.duration', label: '间隔时长', ...secondsField, min: 0 },
    { path: 'lightningCal.imagestrokes', ...createBeadCountField(options), when: canChooseBeads(options), locked: hasTwins },
    { path: 'lightningCal.showImage', label: '过程影像', ...yesNoField, when: isAddSubtract },
    { path: 'lightningCal.disturb', label: '干扰模式', kind: 'cycle', options: getDistractionOptions, when: canDistract },
    { path: 'lightningCal.twins', label: '一脑双算', ...yesNoField, when: canHaveTwins, locked: hasBeads },
    { path: 'lightningCal.columnRow', ...layoutField, when: kind === 'whole' },
    // The last field, so that the other fields don't move when this field appears.
    { path: 'lightningCal.rollupduration', label: '滚动时长', ...secondsField, max: 10, when: isAddSubtract && !isTeacher && hasScrollingDigits },
  ]
}

function createMarathonFields(options: ModeFieldOptions): ModeField[] {
  const { kind, isFromService, isTeacher } = options
  const isInColumn = ({ marathon }: TrainingModeSettings) => marathon.rollupdirect === 'column'
  const allowsBothDirections = isFromService && isTeacher ? canChooseLayout(options, '马拉松') : true
  return [
    { path: 'marathon.rollupdirect', label: '算式类型', kind: 'cycle', options: directionOptions, when: kind === 'chain' && allowsBothDirections },
    { path: 'marathon.rollupduration', label: '配速', ...secondsField },
    { path: 'marathon.imagestrokes', ...createBeadCountField(options), when: canChooseBeads(options) && isInColumn },
    { path: 'marathon.columnRow', ...layoutField, when: kind === 'whole' },
  ]
}

/** For each part of the training mode settings, a function that creates its fields. */
export const modeFieldCreators: Record<typeof trainingModes[number]['block'], (options: ModeFieldOptions) => ModeField[]> = {
  watchHeartCal: options =>
    options.isFromService ? createWatchFieldsForService(options) : createWatchFieldsForDevice(options),
  listenHeartCal: createListenHeartCalFields,
  lightningCal: createLightningCalFields,
  marathon: createMarathonFields,
  watchBeadCal: options => [{ path: 'watchBeadCal.columnRow', ...layoutField, when: canChooseLayout(options, '看珠算') }],
  drawBead: () => [],
}
