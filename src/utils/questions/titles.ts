import type { DrillWithOwnQuestions } from '@/config/drills'
import type { CalcCfg, ExerciseMode } from '@/config/exercise'
import { getDrillName } from './displayNames'
import { authTwins } from './questionSets'

/** Returns the name of a form, and what the user chose in this form. */
type DescribeParams = (params: { calc?: string, calsName?: string, mode?: string, level?: string | number }) => string[]

const describeLevelDrill = (formName: string): DescribeParams => ({ mode = '', level }) => [formName, mode, Number(level) ? `${level}级` : `${level}`]
const describeQuestionType = (formName: string): DescribeParams => ({ calsName = '' }) => [formName, calsName]

/** Drills with their own kind of questions aren't in this table. Their title is only the name of the drill. */
const describeFunctions: Record<Exclude<ExerciseMode, DrillWithOwnQuestions>, DescribeParams> = {
  settopic: ({ calc = '' }) => ['综合题型', calc],
  formulas: () => ['口诀出题'],
  leveldrill: describeLevelDrill('级别出题'),
  expertdrill: describeLevelDrill('能手出题'),
  basic: () => ['基本功'],
  formulasV2: () => ['口诀训练'],
  plminusV2: describeQuestionType('加减综合'),
  multidrillV2: describeQuestionType('乘算训练'),
  dividedrillV2: describeQuestionType('除算训练'),
  leveldrillV2: describeLevelDrill('级别训练'),
}

/** Returns the name of the drill's form and the user's choices in the form: ["级别出题", "等级鉴定", "10级"]. */
export function getFormNameAndChoices({ exerciseMode, params }: CalcCfg): string[] {
  const chosenParams = params && 'apiName' in params && params.apiName === 'levelIssueSetApi' ? params.apiParams.data : params
  return (describeFunctions as Partial<Record<ExerciseMode, DescribeParams>>)[exerciseMode]?.(chosenParams ?? {}) ?? []
}

/** Returns the title of a drill. Its parts are separated by " · ", because other screens split the title there. */
export function getExerciseTitle(cfg: CalcCfg): string {
  return [...getFormNameAndChoices(cfg), getDrillName(cfg), ...authTwins(cfg) ? ['一脑双算'] : []].join(' · ')
}
