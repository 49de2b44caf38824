/**
 * The grading standards, whose exams the service composes. One object says all about a standard; the operation that makes
 * its questions is a line of `config/service/generationCalls.ts`.
 */
import type { LevelCall } from '@/config/service/generationCalls'
import { levelsFrom } from './levels'

export interface GradingStandard {
  /** From the easiest on. */
  levels: string[]
  /** The easiest levels that ask for products and for quotients; without them every level does. */
  multi?: number
  divis?: number
  /** What makes its questions. */
  operation: LevelCall
}

const numbered = (easiest: number) => levelsFrom(easiest).map(String)

const expert: GradingStandard = { levels: numbered(6), operation: 'levelBeadExpertApi' }

export const standards: Record<string, GradingStandard> = {
  '中珠协珠心算鉴定·等级（2020年版）': { levels: numbered(10), multi: 6, divis: 5, operation: 'levelIssueSetApi' },
  '中珠协珠心算鉴定·段位（2020年版）': { levels: ['段位'], operation: 'leveRankDanApi' },
  '中珠协珠算鉴定·普通（2020年版）': { levels: numbered(10), multi: 8, divis: 7, operation: 'levelBeadOrdinaryApi' },
  '中珠协珠算鉴定·能手（2020年版）': expert,
}

/** A stored task may name a standard that is no longer offered. */
export const standardOf = (name: string) => standards[name] ?? expert
