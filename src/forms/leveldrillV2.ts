/**
 * Form of 级别训练: the exam of a level in a grading standard, or practice of one question type of the exam. The questions
 * come from the question service.
 */
import type { Fields } from './fieldTypes'
import type { Form, MultiModeForm, Role } from './formTypes'
import type { LevelData } from '@/config/dataConfig/serviceDrillParams'
import { levelFormat } from '@/utils/numbers'
import { getMaxOperandsShownAsPictures, getQuestionTypesOfLevel, hasOnlyMultiplicationOrDivision, isExam } from '@/utils/questions/gradingLevels'
import { getGradingStandard, gradingStandards } from '@/utils/questions/gradingStandards'
import { setLayoutInAllModes } from './adaptModeSettings'
import { allTrainingModes, wholeQuestionModes } from './modesAndMessages'
import { createOptionsFromLabels } from './options'

const [defaultStandard] = Object.keys(gradingStandards) as [string]

const getOfferedTypes = ({ standard, level }: LevelData) => getQuestionTypesOfLevel(level, getGradingStandard(standard))
const createLevelOption = (level: string) => Number(level) ? { value: level, label: levelFormat(level), unit: '级' } : { value: level, label: level }

function createFields(isTeacher: boolean): Fields<LevelData> {
  return [
    { at: 'standard', kind: 'choice', look: 'cards', options: createOptionsFromLabels(...Object.keys(gradingStandards)) },
    { at: 'mode', kind: 'choice', options: createOptionsFromLabels('等级鉴定', isTeacher ? '专项训练' : '级别专项'), apart: true },
    { at: 'spacial', kind: 'several', options: getOfferedTypes, when: ({ mode }) => !isExam(mode) },
    { at: 'level', row: '', kind: 'choice', look: 'tiles', options: ({ standard }) => getGradingStandard(standard).levels.map(createLevelOption) },
  ]
}

function createCorrection(isTeacher: boolean): Form<LevelData>['correctChoices'] {
  return (record, changed, previousValue) => {
    const { spacial } = record
    if (changed === 'standard' && record.standard !== previousValue) {
      record.level = getGradingStandard(record.standard).levels[0]!
      record.spacial = record.spacial.filter(type => getOfferedTypes(record).some(({ value }) => value === type))
    }
    if (changed === 'level' && !(isTeacher && record.level === '段位'))
      record.spacial = []
    if (changed === 'spacial')
      record.spacial = record.spacial.slice(-1)
    // If question types were removed, report `spacial` as the changed field, so that `arrange` adapts the layout too.
    return record.spacial.length < spacial.length ? 'spacial' : changed
  }
}

export function leveldrillV2(role: Role): MultiModeForm<LevelData> {
  const isTeacher = role === 'teacher'
  return {
    mode: 'leveldrillV2',
    title: '级别训练',
    initial: () => ({ standard: defaultStandard, mode: '等级鉴定', level: '10', spacial: [] }),
    fields: createFields(isTeacher),
    correctChoices: createCorrection(isTeacher),
    questions: ({ mode, level, spacial }) => {
      const exam = isExam(mode)
      const isMultiplicationOrDivision = !exam && hasOnlyMultiplicationOrDivision(spacial)
      return { kind: isMultiplicationOrDivision ? 'whole' : isTeacher && (exam || !spacial.length) ? 'any' : 'chain', modes: wholeQuestionModes, written: isMultiplicationOrDivision ? allTrainingModes : [], strokes: getMaxOperandsShownAsPictures(level), exam }
    },
    // In homework, addition and subtraction are written vertically, as on paper. In the student edition, the layout
    // doesn't change.
    arrange: (modeSettings, { mode, spacial }, changed) => {
      const affectsLayout = changed ? changed === 'spacial' : spacial.length && !isExam(mode)
      if (isTeacher && affectsLayout)
        setLayoutInAllModes(modeSettings, spacial.length && !hasOnlyMultiplicationOrDivision(spacial) ? 'column' : 'row')
    },
    refusal: ({ mode, spacial }) => isExam(mode) || spacial.length ? undefined : isTeacher ? '需要选择训练项目才能开始' : '需要选择附加项才能开始',
    params: (record, modeSettings) => ({ calsName: record.mode, apiName: 'levelIssueSetApi', apiParams: { modecfgParams: modeSettings, data: record } }),
  }
}
