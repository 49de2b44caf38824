import type { OwnDrill } from '@/config/drills'
import type { CalcCfg, ExerciseMode } from '@/config/exercise'
import { displayName } from './labels'
import { authTwins } from './streams'

type Head = (params: Record<string, any>) => string[]

const levelHead = (name: string): Head => ({ mode, level }) => [name, mode, `${level}级`]
const familyHead = (name: string): Head => ({ calsName }) => [name, calsName]

/** Where the questions come from. A drill with its own is called by its name alone. */
const heads: Record<Exclude<ExerciseMode, OwnDrill>, Head> = {
  settopic: ({ calc }) => ['综合题型', calc],
  formulas: () => ['口诀出题'],
  leveldrill: levelHead('级别出题'),
  expertdrill: levelHead('能手出题'),
  basic: () => ['基本功'],
  formulasV2: () => ['口诀训练'],
  plminusV2: familyHead('加减综合'),
  multidrillV2: familyHead('乘算训练'),
  dividedrillV2: familyHead('除算训练'),
  leveldrillV2: ({ apiParams }) => levelHead('级别训练')(apiParams.data),
}

/** The title of a drill, in segments that other screens split again at " · ". */
export function getExerciseTitle(cfg: CalcCfg): string {
  const head = (heads as Partial<Record<ExerciseMode, Head>>)[cfg.exerciseMode]?.(cfg.params ?? {}) ?? []
  return [...head, displayName(cfg), ...authTwins(cfg) ? ['一脑双算'] : []].join(' · ')
}
