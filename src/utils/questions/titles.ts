import type { OwnDrill } from '@/config/drills'
import type { CalcCfg, ExerciseMode } from '@/config/exercise'
import { displayName } from './labels'
import { authTwins } from './streams'

type Origin = (asked: { calc?: string, calsName?: string, mode?: string, level?: string | number }) => string[]

const ofLevel = (name: string): Origin => ({ mode = '', level }) => [name, mode, Number(level) ? `${level}级` : `${level}`]
const ofFamily = (name: string): Origin => ({ calsName = '' }) => [name, calsName]

/** A drill with questions of its own is called by its name alone. */
const origins: Record<Exclude<ExerciseMode, OwnDrill>, Origin> = {
  settopic: ({ calc = '' }) => ['综合题型', calc],
  formulas: () => ['口诀出题'],
  leveldrill: ofLevel('级别出题'),
  expertdrill: ofLevel('能手出题'),
  basic: () => ['基本功'],
  formulasV2: () => ['口诀训练'],
  plminusV2: ofFamily('加减综合'),
  multidrillV2: ofFamily('乘算训练'),
  dividedrillV2: ofFamily('除算训练'),
  leveldrillV2: ofLevel('级别训练'),
}

/** Where the questions come from: the kind of drill, and what was chosen there. */
export function originOf({ exerciseMode, params }: CalcCfg): string[] {
  const asked = params && 'apiName' in params && params.apiName === 'levelIssueSetApi' ? params.apiParams.data : params
  return (origins as Partial<Record<ExerciseMode, Origin>>)[exerciseMode]?.(asked ?? {}) ?? []
}

/** The title of a drill, in segments that other screens split again at " · ". */
export function getExerciseTitle(cfg: CalcCfg): string {
  return [...originOf(cfg), displayName(cfg), ...authTwins(cfg) ? ['一脑双算'] : []].join(' · ')
}
