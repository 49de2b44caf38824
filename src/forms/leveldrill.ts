/**
 * Forms for the exam of a level, or for practice of some question types of the exam. The questions are generated on the
 * device.
 */
import type { Fields } from './fieldTypes'
import type { MultiModeForm } from './formTypes'
import type { LevelDrillParam } from '@/config/dataConfig/generatorSettings'
import { getMaxOperandsShownAsPictures, getQuestionTypesOfLevel, hasOnlyMultiplicationOrDivision, isExam, listLevelsFromEasiest } from '@/utils/questions/gradingLevels'
import { allTrainingModes, deviceQuestionModes } from './modesAndMessages'
import { createOptionsFromLabels } from './options'

const mentalStandard = '珠心算等级鉴定(2020)'
/**
 * `defineStudentForm` compares a screen's standard with this constant, so the expert screens must
 * pass the constant itself to get their own mode, training modes and bead count.
 */
const expertStandard = '新少儿能手鉴定'

/**
 * `record` leaves out `spacial` because `createLevelForm` adds it, empty, to each new record.
 */
type Definition = Pick<MultiModeForm<LevelDrillParam>, 'title' | 'mode' | 'fields' | 'questions'> & { record: Omit<LevelDrillParam, 'spacial'> }

/**
 * Removes the question types that can't be combined with the last selected type: addition and subtraction don't go
 * together with multiplication and division.
 */
function keepCompatibleTypes(types: string[]): string[] {
  // With an empty selection `lastType` is undefined, but then the filter below has nothing to
  // test, so the result is empty too.
  const [lastType] = types.slice(-1)
  // The last type always stays, and the earlier ones stay only if they are in the same group. With
  // an addition type selected first and a multiplication type after it, only the multiplication
  // type remains. This relies on a new selection standing at the end of the array.
  return types.filter(type => hasOnlyMultiplicationOrDivision([type]) === hasOnlyMultiplicationOrDivision([lastType!]))
}

function createLevelForm({ record: initialRecord, ...form }: Definition): MultiModeForm<LevelDrillParam> {
  return {
    ...form,
    // The array is created anew on each call, so two records never share a selection.
    createRecord: () => ({ ...initialRecord, spacial: [] }),
    adjustChoices: (record, changed) => {
      // The types on offer depend on the level, so a selection made for one level may not exist at
      // another.
      if (changed === 'level')
        record.spacial = []
      if (changed === 'spacial')
        record.spacial = keepCompatibleTypes(record.spacial)
    },
    // An exam needs no selection, so the mode is tested before the types. Practice without a
    // selected type is refused with this message.
    findError: ({ mode, spacial }) => isExam(mode) || spacial.length ? undefined : '需要选择附加项才能开始',
    params: record => record,
  }
}

interface StudentScreen {
  title: string
  standard: string
  mode: LevelDrillParam['mode']
  /** The easiest level. It has the highest number, and is selected by default. */
  easiestLevel: number
  /** The easiest level that has division questions. Default: 5. */
  easiestDivisionLevel?: number
}

/** Returns a function that creates the form of a student's screen. Each screen is for one grading standard. */
function defineStudentForm({ title, standard, mode, easiestLevel, easiestDivisionLevel = 5 }: StudentScreen): () => MultiModeForm<LevelDrillParam> {
  const isExamScreen = isExam(mode)
  // The standard decides this, not the mode, so the exam screen and the practice screen of the
  // expert standard are treated alike.
  const isExpertScreen = standard === expertStandard
  const options = listLevelsFromEasiest(easiestLevel).map(level => ({ value: level, label: `${level}`, unit: '级' }))
  const fields: Fields<LevelDrillParam> = isExamScreen
    ? [{ path: 'level', kind: 'choice', look: 'board', options }]
    : [
        { path: 'level', kind: 'choice', look: 'tiles', options },
        { path: 'spacial', row: '题型', after: '小贴士：加减与乘除，不能结合', kind: 'several', options: ({ level }) => getQuestionTypesOfLevel(level, { easiestMultiplicationLevel: 6, easiestDivisionLevel }) },
      ]
  // The options and fields above are built once for each screen and shared by its forms. Only the
  // form object is new on each call.
  return () => createLevelForm({
    title,
    mode: isExpertScreen ? 'expertdrill' : 'leveldrill',
    record: { standard, mode, level: easiestLevel },
    fields,
    // Because `written` names 看心算, that mode offers neither a scroll direction nor a bead count. A
    // `strokes` of 0 hides the bead count in the other modes as well.
    questions: ({ spacial }) => ({
      kind: hasOnlyMultiplicationOrDivision(spacial) ? 'whole' : 'chain',
      modes: isExpertScreen ? deviceQuestionModes : ['看心算', '听心算', '看珠算'],
      written: ['看心算'],
      layouts: hasOnlyMultiplicationOrDivision(spacial) ? ['看珠算'] : isExamScreen || spacial.length ? ['看心算'] : [],
      strokes: isExpertScreen ? 15 : 0,
      exam: isExamScreen,
    }),
  })
}

export const levelIdentify = defineStudentForm({ title: '等级鉴定', standard: mentalStandard, mode: '等级鉴定', easiestLevel: 10 })
export const levelIdentifySazl = defineStudentForm({ title: '世奥珠联级别鉴定', standard: '世奥珠联', mode: '等级鉴定', easiestLevel: 12 })
export const expertIdentify = defineStudentForm({ title: '能手鉴定', standard: expertStandard, mode: '能手鉴定', easiestLevel: 8 })
export const levelSpecial = defineStudentForm({ title: '级别专项', standard: mentalStandard, mode: '级别专项', easiestLevel: 10 })
/**
 * Division is offered one level earlier here than by default: from level 6 instead of 5, as easier
 * levels have higher numbers.
 */
export const expertSpecial = defineStudentForm({ title: '能手专项', standard: expertStandard, mode: '能手专项', easiestLevel: 8, easiestDivisionLevel: 6 })

/** Creates the teacher's homework form of 级别出题. */
export function leveldrill(): MultiModeForm<LevelDrillParam> {
  return createLevelForm({
    title: '级别出题',
    mode: 'leveldrill',
    record: { standard: mentalStandard, mode: '等级鉴定', level: 10 },
    fields: [
      { path: 'mode', label: '题目分类', kind: 'cycle', options: createOptionsFromLabels('等级鉴定', '级别专项'), picked: true },
      { path: 'level', label: '级别', kind: 'cycle', options: listLevelsFromEasiest(10).map(level => ({ value: level, label: `${level}级` })), picked: true },
      { path: 'spacial', row: '题型', apart: true, kind: 'several', options: ({ level }) => getQuestionTypesOfLevel(level, { easiestMultiplicationLevel: 6, easiestDivisionLevel: 5 }), when: ({ mode }) => !isExam(mode) },
    ],
    questions: ({ mode, level, spacial }) => {
      const exam = isExam(mode)
      // Changing the mode doesn't clear `spacial`, so types selected for practice may still be in
      // the record of an exam. They must not turn the exam into whole questions.
      const isWholeType = !exam && hasOnlyMultiplicationOrDivision(spacial)
      // The empty `layouts` has to be given: if it were left out, `canChooseLayout` would fall
      // back to 看心算 and offer a layout next to the scroll direction.
      return { kind: isWholeType ? 'whole' : 'chain', modes: deviceQuestionModes, written: isWholeType ? allTrainingModes : [], layouts: isWholeType ? ['看心算', '看珠算'] : [], strokes: getMaxOperandsShownAsPictures(level), exam }
    },
  })
}
