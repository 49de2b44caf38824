import type { CalcCfg, ExerciseMode } from '@/config/exercise'
import { calcTypeFormal, displayName } from './labels'
import { authTwins } from './streams'

type Head = (params: Record<string, any>, cfg: CalcCfg) => string[]

const levelHead = (name: string): Head => ({ mode, level }) => [name, mode, `${level}级`]
const familyHead = (name: string): Head => ({ calsName }) => [name, calsName]
const drillHead: Head = (_, { calcType }) => [calcTypeFormal[calcType]?.label ?? '']

const heads: Record<ExerciseMode, Head> = {
  settopic: ({ calc }) => ['综合题型', calc],
  formulas: () => ['口诀出题'],
  leveldrill: levelHead('级别出题'),
  expertdrill: levelHead('能手出题'),
  basic: (params, cfg) => ['基本功', ...drillHead(params, cfg)],
  dsjj: drillHead,
  dbz: drillHead,
  twins: drillHead,
  drawbead: drillHead,
  formulasV2: () => ['口诀训练'],
  plminusV2: familyHead('加减综合'),
  multidrillV2: familyHead('乘算训练'),
  dividedrillV2: familyHead('除算训练'),
  leveldrillV2: ({ apiParams }, cfg) => levelHead('级别训练')(apiParams.data, cfg),
}

/** These heads name the drill already. */
const namesItsDrill: ExerciseMode[] = ['basic', 'dsjj', 'dbz', 'twins', 'drawbead']
const shown = ['watchheartcal', 'listenheartcal', 'lightningcal', 'watchbeadcal', 'marathon', 'drawbead']

/** The title of a drill, in segments that other screens split again at " · ". */
export function getExerciseTitle(cfg: CalcCfg): string {
  const segments = heads[cfg.exerciseMode]?.(cfg.params ?? {}, cfg) ?? ['']
  if (cfg.exerciseMode in heads && !namesItsDrill.includes(cfg.exerciseMode) && shown.includes(cfg.calcType))
    segments.push(displayName(cfg))
  if (authTwins(cfg))
    segments.push('一脑双算')
  return segments.join(' · ')
}
