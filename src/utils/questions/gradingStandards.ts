/**
 * The grading standards whose exams the training service generates. To add a standard, add an entry here, and add its
 * service call in `config/service/generationCalls.ts`.
 */
import type { EasiestLevels } from './gradingLevels'
import type { LevelCallName } from '@/config/service/generationCalls'
import { listLevelsFromEasiest } from './gradingLevels'

export interface GradingStandard extends EasiestLevels {
  /** Names of the levels, beginning with the easiest. */
  levels: string[]
  /** Name of the service call that generates the questions. */
  serviceCallName: LevelCallName
}

const createLevelNames = (easiestLevel: number) => listLevelsFromEasiest(easiestLevel).map(String)

const expertStandard: GradingStandard = { levels: createLevelNames(6), serviceCallName: 'levelBeadExpertApi' }

export const gradingStandards: Record<string, GradingStandard> = {
  '中珠协珠心算鉴定·等级（2020年版）': { levels: createLevelNames(10), easiestMultiplicationLevel: 6, easiestDivisionLevel: 5, serviceCallName: 'levelIssueSetApi' },
  '中珠协珠心算鉴定·段位（2020年版）': { levels: ['段位'], serviceCallName: 'leveRankDanApi' },
  '中珠协珠算鉴定·普通（2020年版）': { levels: createLevelNames(10), easiestMultiplicationLevel: 8, easiestDivisionLevel: 7, serviceCallName: 'levelBeadOrdinaryApi' },
  '中珠协珠算鉴定·能手（2020年版）': expertStandard,
}

/** Returns the expert standard if the name is unknown: a stored task can contain a standard that was removed. */
export const getGradingStandard = (name: string): GradingStandard => gradingStandards[name] ?? expertStandard
