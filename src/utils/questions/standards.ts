/**
 * The grading standards whose exams the training service generates. To add a standard, add an entry here, and add its
 * service call in `config/service/generationCalls.ts`.
 */
import type { EasiestLevels } from './levels'
import type { LevelCall } from '@/config/service/generationCalls'
import { levelsFrom } from './levels'

export interface GradingStandard extends EasiestLevels {
  /** Names of the levels, beginning with the easiest. */
  levels: string[]
  /** Name of the service call that generates the questions. */
  operation: LevelCall
}

const createLevelNames = (easiestLevel: number) => levelsFrom(easiestLevel).map(String)

const expertStandard: GradingStandard = { levels: createLevelNames(6), operation: 'levelBeadExpertApi' }

export const standards: Record<string, GradingStandard> = {
  '中珠协珠心算鉴定·等级（2020年版）': { levels: createLevelNames(10), multi: 6, divis: 5, operation: 'levelIssueSetApi' },
  '中珠协珠心算鉴定·段位（2020年版）': { levels: ['段位'], operation: 'leveRankDanApi' },
  '中珠协珠算鉴定·普通（2020年版）': { levels: createLevelNames(10), multi: 8, divis: 7, operation: 'levelBeadOrdinaryApi' },
  '中珠协珠算鉴定·能手（2020年版）': expertStandard,
}

/** Returns the expert standard if the name is unknown: a stored task can contain a standard that was removed. */
export const standardOf = (name: string): GradingStandard => standards[name] ?? expertStandard
