/**
 * Form of 级别训练: the exam of a level in a grading standard, or practice of one question type of the exam. The questions
 * come from the question service.
 */
import type { FieldPath, Fields, Option } from './fieldTypes'
import type { MultiModeForm, QuestionProperties, Role } from './formTypes'
import type { LevelData } from '@/config/dataConfig/serviceDrillParams'
import type { TrainingModeSettings } from '@/config/trainingModes'
import { levelFormat } from '@/utils/numbers'
import { getMaxOperandsShownAsPictures, getQuestionTypesOfLevel, hasOnlyMultiplicationOrDivision, isExam } from '@/utils/questions/gradingLevels'
import { getGradingStandard, gradingStandards } from '@/utils/questions/gradingStandards'
import { setLayoutInAllModes } from './adaptModeSettings'
import { allTrainingModes, wholeQuestionModes } from './modesAndMessages'
import { createOptionsFromLabels } from './options'

const [defaultStandard] = Object.keys(gradingStandards) as [string]

const getOfferedTypes = ({ standard, level }: LevelData) => getQuestionTypesOfLevel(level, getGradingStandard(standard))

function createLevelOptions({ standard }: LevelData): Option[] {
  return getGradingStandard(standard).levels.map((level) => {
    const isNumber = Number(level) > 0
    return isNumber ? { value: level, label: levelFormat(level), unit: '级' } : { value: level, label: level }
  })
}

function createFields(isTeacher: boolean): Fields<LevelData> {
  const standardOptions = createOptionsFromLabels(...Object.keys(gradingStandards))
  const modeOptions = createOptionsFromLabels('等级鉴定', isTeacher ? '专项训练' : '级别专项')
  return [
    { path: 'standard', kind: 'choice', look: 'cards', options: standardOptions },
    { path: 'mode', kind: 'choice', options: modeOptions, apart: true },
    { path: 'spacial', kind: 'several', options: getOfferedTypes, when: ({ mode }) => !isExam(mode) },
    { path: 'level', row: '', kind: 'choice', look: 'tiles', options: createLevelOptions },
  ]
}

/** Returns whether a question type is practised. An exam ignores the selected type, which stays in the record. */
const practisesSelectedType = ({ mode, spacial }: LevelData) => !isExam(mode) && spacial.length > 0

/** Returns the question types that stay selected after the user has changed a field. */
function getRemainingTypes(record: LevelData, changed: FieldPath<LevelData>, isTeacher: boolean): string[] {
  const { level, spacial } = record
  switch (changed) {
    case 'standard':
      return spacial.filter(type => getOfferedTypes(record).some(({ value }) => value === type))
    case 'level': {
      // Another level may lack the selected type, so the selection is cleared. 段位 is the only level of its grading
      // standard, so a teacher who clicks it keeps the selection. The student edition clears it even then.
      const keepsSelection = isTeacher && level === '段位'
      return keepsSelection ? spacial : []
    }
    case 'spacial':
      // Only one type can be selected, so a new type replaces the previous one.
      return spacial.slice(-1)
    default:
      return spacial
  }
}

/**
 * Corrects the level and the question types after the user has changed a field. Returns "spacial" if a question type
 * was removed. The form then reports `spacial` as the changed field, so `adaptLayout` adapts the layout too.
 */
function correctLevelChoices(
  record: LevelData,
  changed: FieldPath<LevelData>,
  previousValue: unknown,
  isTeacher: boolean,
): 'spacial' | undefined {
  if (changed === 'standard') {
    const isSameStandard = record.standard === previousValue
    if (isSameStandard)
      return undefined
    record.level = getGradingStandard(record.standard).levels[0]!
  }
  const remainingTypes = getRemainingTypes(record, changed, isTeacher)
  const hasRemovedTypes = remainingTypes.length < record.spacial.length
  record.spacial = remainingTypes
  return hasRemovedTypes ? 'spacial' : undefined
}

function getQuestionKind(record: LevelData, isTeacher: boolean): QuestionProperties['kind'] {
  // The drill can have questions of all types. Only the student edition then offers the settings that are meant for
  // addition and subtraction.
  if (!practisesSelectedType(record))
    return isTeacher ? 'any' : 'chain'
  return hasOnlyMultiplicationOrDivision(record.spacial) ? 'whole' : 'chain'
}

/**
 * Adapts the layout to the selected question type: addition and subtraction are written vertically, as on paper. Keeps
 * the layout if the teacher has changed something else. `changed` is missing for default settings.
 */
function adaptLayout(modeSettings: TrainingModeSettings, record: LevelData, changed?: FieldPath<LevelData>): void {
  const { spacial } = record
  const areDefaultSettings = changed === undefined
  if (changed === 'spacial' || (areDefaultSettings && practisesSelectedType(record))) {
    const hasAddSubtract = spacial.length > 0 && !hasOnlyMultiplicationOrDivision(spacial)
    setLayoutInAllModes(modeSettings, hasAddSubtract ? 'column' : 'row')
  }
}

/** Returns an error message if the user hasn't selected the question type to practise. */
function findLevelError({ mode, spacial }: LevelData, isTeacher: boolean): string | undefined {
  if (isExam(mode) || spacial.length)
    return undefined
  return isTeacher ? '需要选择训练项目才能开始' : '需要选择附加项才能开始'
}

export function leveldrillV2(role: Role): MultiModeForm<LevelData> {
  const isTeacher = role === 'teacher'
  return {
    mode: 'leveldrillV2',
    title: '级别训练',
    createRecord: () => ({ standard: defaultStandard, mode: '等级鉴定', level: '10', spacial: [] }),
    fields: createFields(isTeacher),
    adjustChoices: (record, changed, previousValue) => correctLevelChoices(record, changed, previousValue, isTeacher),
    questions: (record) => {
      const kind = getQuestionKind(record, isTeacher)
      return {
        kind,
        modes: wholeQuestionModes,
        written: kind === 'whole' ? allTrainingModes : [],
        strokes: getMaxOperandsShownAsPictures(record.level),
        exam: isExam(record.mode),
      }
    },
    // In the student edition, the layout doesn't depend on the question type.
    adaptModeSettings: isTeacher ? adaptLayout : undefined,
    findError: record => findLevelError(record, isTeacher),
    params: (record, modeSettings) => ({
      calsName: record.mode,
      apiName: 'levelIssueSetApi',
      apiParams: { modecfgParams: modeSettings, data: record },
    }),
  }
}
