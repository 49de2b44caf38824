/** Calculates how well a student did a homework. Only the latest submission of each task counts. */
import type { HomeworkWithSubmissions } from './tasks'
import type { CalcType, DrillWithOwnQuestions } from '@/config/drills'
import type { CalcCfg, ExerciseMode } from '@/config/exercise'
import type { SubHomework, V2Mode } from '@/config/service'
import type { RadarRow } from '@/utils/canvas/chart'
import { sumBy } from 'es-toolkit'
import { calcTypeFormal } from '@/config/drills'
import { formatPercentage, getPercentage } from '../practice/summary'
import { getLatestSubmission } from './tasks'

export interface HomeworkResult {
  /** Data of the chart: one row for each submitted task. */
  chart: RadarRow[]
  /**
   * Number of questions in the latest submission of each task, with or without an answer. An oral task counts as one
   * question.
   */
  totalSmallCount: number
  incorrectTotalCount: number
  /** Percentage of right answers, such as "91%". "-" if there were no questions. */
  correctRate: string
}

export function calculateHomeworkResult(homework: HomeworkWithSubmissions): HomeworkResult {
  const submittedTasks = homework.subHomework.flatMap((task) => {
    const submission = getLatestSubmission(homework, task)
    if (!submission)
      return []
    const rightCount = Number(submission.correct_count)
    const wrongCount = Number(submission.incorrect_count)
    return [{ label: getChartLabel(task), right: rightCount, wrong: wrongCount, all: rightCount + wrongCount }]
  })
  const questionCount = sumBy(submittedTasks, task => task.all)
  const wrongCount = sumBy(submittedTasks, task => task.wrong)
  return {
    chart: submittedTasks.map(({ label, right, all }) => ({ label, value: all ? `${getPercentage(right, all)}` : '0' })),
    totalSmallCount: questionCount,
    incorrectTotalCount: wrongCount,
    correctRate: formatPercentage(questionCount - wrongCount, questionCount),
  }
}

/** Returns whether the result is good enough to share it as a poster. */
export const isGoodEnoughForPoster = ({ correctRate }: HomeworkResult): boolean => Number.parseInt(correctRate) >= 60

const textOrEmpty = (value: unknown) => typeof value === 'string' ? value : ''
const formatLevel = (params: Record<string, unknown>) => typeof params.level === 'number' ? `${params.level}级` : ''

type LabelParts = [formName: string, getSetting: (params: Record<string, unknown>) => string]

/** Chart labels of the tasks whose questions are generated on this device. They contain a setting of the task. */
const labelPartsByMode: Record<Exclude<ExerciseMode, V2Mode | DrillWithOwnQuestions | 'basic'>, LabelParts> = {
  settopic: ['综合出题', ({ calc }) => textOrEmpty(calc)],
  formulas: ['口诀出题', ({ formulasGroup }) => textOrEmpty(formulasGroup)],
  expertdrill: ['能手出题', formatLevel],
  leveldrill: ['级别出题', formatLevel],
}
/** Drills whose name is added to these labels. */
const namedDrills: CalcType[] = ['watchheartcal', 'listenheartcal', 'lightningcal', 'watchbeadcal']

/** Returns the name of a task for the chart, in one or two lines. */
function getChartLabel({ homework_content: { title, data } }: SubHomework): string {
  // An oral task has none of these settings.
  const { exerciseMode, calcType, params }: Partial<CalcCfg> = data
  const labelParts = exerciseMode && (labelPartsByMode as Partial<Record<ExerciseMode, LabelParts>>)[exerciseMode]
  if (!labelParts)
    return title.split(' · ').slice(0, 2).filter(Boolean).join('\n')
  const [formName, getSetting] = labelParts
  const lines = [formName, getSetting({ ...params })].filter(Boolean).join('\n')
  const drill = namedDrills.find(namedDrill => namedDrill === calcType)
  return drill ? `${lines} · ${calcTypeFormal[drill].label}` : lines
}
