/** Generates the questions of a grading level: a whole exam, or a special drill with selected question types. */
import type { LevelDrillParam, Question } from '@/config/dataConfig/generatorSettings'
import type { LevelTableEntry, QConfig } from '@/config/dataConfig/levelTable'
import { craft } from '@/config/dataConfig/classroom/levelcraft'
import { level as level2020 } from '@/config/dataConfig/classroom/leveldrill'
import { level as levelSazl } from '@/config/dataConfig/sazl/leveldrill'
import { divis } from './divis'
import { generateUnusedValue } from './limitedAttempts'
import { multi } from './multi'
import { plmin } from './plmin'

const levelTables: Record<string, LevelTableEntry[]> = {
  '珠心算等级鉴定(2020)': level2020,
  '新少儿能手鉴定': craft,
  '世奥珠联': levelSazl,
}

export function getStandard(name: string): LevelTableEntry[] {
  const levelTable = levelTables[name]
  if (!levelTable)
    throw new Error('未知训练标准')
  return levelTable
}

/** Returns the exam section of each question to generate. The section contains the settings of the question. */
type SectionSelector = (sections: QConfig[], questionTypes: string[], count: number) => QConfig[]

const selectForExam: SectionSelector = sections => sections.flatMap(section => Array.from<QConfig>({ length: section.area }).fill(section))

const questionTypeOrder = ['plus', 'plmin', 'frac-plus', 'frac-plmin', 'multi', 'divis', 'frac-multi', 'frac-divis']

/**
 * Each question type gets the same number of questions, but the last types get fewer if `count` is reached. The
 * sections of a question type are used in turn.
 */
const selectForSpecialDrill: SectionSelector = (sections, questionTypes, count) => {
  const countPerType = Math.max(1, Math.round(count / questionTypes.length))
  return questionTypeOrder.filter(type => questionTypes.includes(type)).flatMap((type) => {
    const matchingSections = sections.filter(section => hasQuestionType(section, type))
    return matchingSections.length ? Array.from({ length: countPerType }, (_, index) => matchingSections[index % matchingSections.length]!) : []
  }).slice(0, count)
}

const sectionSelectors: Record<string, SectionSelector> = { 等级鉴定: selectForExam, 能手鉴定: selectForExam, 级别专项: selectForSpecialDrill, 能手专项: selectForSpecialDrill }

/** Generates the questions of a level. `count` applies only to special drills (专项): an exam has a fixed length. */
export function* generateLevelQuestions({ standard, mode, level, spacial }: LevelDrillParam, count = 15): Iterable<Question> {
  const tableEntry = getStandard(standard).find(entry => entry.level === level)
  if (!tableEntry)
    throw new Error('找不到该等级')
  yield* generateQuestionsOfTableEntry(tableEntry, mode, spacial, count)
}

/** Generates the questions of a level that is given by its table entry. The training service has its own tables. */
export function* generateQuestionsOfTableEntry({ qconfig }: LevelTableEntry, mode: string, questionTypes: string[], count: number): Iterable<Question> {
  const usedQuestions = new Set<string>()
  for (const section of sectionSelectors[mode]?.(qconfig, questionTypes, count) ?? [])
    yield generateUnusedValue(usedQuestions, () => generateQuestion(section))
}

export function genQGroup(param: LevelDrillParam, count?: number): { questions: string[][], answers: string[] } {
  const questions = [...generateLevelQuestions(param, count)]
  return { questions: questions.map(({ q }) => q), answers: questions.map(({ a }) => a) }
}

function generateQuestion({ mode, cfg }: QConfig): Question {
  switch (mode) {
    case 'plmin': return [...plmin(cfg, 1)][0]!
    case 'multi': return multi(cfg)
    case 'divis': return divis(cfg)
  }
}

function hasQuestionType(section: QConfig, questionType: string): boolean {
  const sectionType = section.mode === 'plmin' ? section.cfg.mode : section.mode
  return questionType === sectionType || (questionType === `frac-${sectionType}` && hasDecimals(section))
}

/** For multiplications and divisions, checks only the first number in the settings. */
function hasDecimals({ mode, cfg }: QConfig): boolean {
  switch (mode) {
    case 'plmin': return cfg.frac.mode !== '0'
    case 'multi': return cfg.diy?.multiplicand.frac !== '0'
    case 'divis': return (cfg.diy1?.dividend ?? cfg.nengshou?.dividend ?? cfg.diy2?.divisor)?.frac !== '0'
  }
}
