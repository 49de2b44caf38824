/** The questions of a grading level: its whole exam, or a drill of the kinds that a student ticked. */
import type { LevelTableEntry, QConfig } from '@/config/dataConfig/levels'
import type { LevelDrillParam, Question } from '@/config/dataConfig/params'
import { craft } from '@/config/dataConfig/classroom/levelcraft'
import { level as level2020 } from '@/config/dataConfig/classroom/leveldrill'
import { level as levelSazl } from '@/config/dataConfig/sazl/leveldrill'
import { another } from './attempt'
import { divis } from './divis'
import { multi } from './multi'
import { plmin } from './plmin'

const standards: Record<string, LevelTableEntry[]> = {
  '珠心算等级鉴定(2020)': level2020,
  '新少儿能手鉴定': craft,
  '世奥珠联': levelSazl,
}

export function getStandard(name: string): LevelTableEntry[] {
  const table = standards[name]
  if (!table)
    throw new Error('未知训练标准')
  return table
}

/** The section of every question, in the order of the questions. */
type Choice = (sections: QConfig[], kinds: string[], count: number) => QConfig[]

const exam: Choice = sections => sections.flatMap(section => Array.from<QConfig>({ length: section.area }).fill(section))

const kindOrder = ['plus', 'plmin', 'frac-plus', 'frac-plmin', 'multi', 'divis', 'frac-multi', 'frac-divis']

/** Every kind gets the same share, over which its sections take turns. */
const special: Choice = (sections, kinds, count) => {
  const share = Math.max(1, Math.round(count / kinds.length))
  return kindOrder.filter(kind => kinds.includes(kind)).flatMap((kind) => {
    const matching = sections.filter(section => isOfKind(section, kind))
    return matching.length ? Array.from({ length: share }, (_, at) => matching[at % matching.length]!) : []
  }).slice(0, count)
}

const sectionsOf: Record<string, Choice> = { 等级鉴定: exam, 能手鉴定: exam, 级别专项: special, 能手专项: special }

/** An exam has the length that its level fixes; `count` is for the special drills. */
export function* levelQuestions({ standard, mode, level, spacial }: LevelDrillParam, count = 15): Iterable<Question> {
  const entry = getStandard(standard).find(entry => entry.level === level)
  if (!entry)
    throw new Error('找不到该等级')
  yield* tableQuestions(entry, mode, spacial, count)
}

/** The same for a level of any table. */
export function* tableQuestions({ qconfig }: LevelTableEntry, mode: string, kinds: string[], count: number): Iterable<Question> {
  const asked = new Set<string>()
  for (const section of sectionsOf[mode]?.(qconfig, kinds, count) ?? [])
    yield another(asked, () => questionOf(section))
}

export function genQGroup(param: LevelDrillParam, count?: number) {
  const questions = [...levelQuestions(param, count)]
  return { questions: questions.map(({ q }) => q), answers: questions.map(({ a }) => a) }
}

function questionOf({ mode, cfg }: QConfig): Question {
  switch (mode) {
    case 'plmin': return [...plmin(cfg, 1)][0]!
    case 'multi': return multi(cfg)
    case 'divis': return divis(cfg)
  }
}

function isOfKind(section: QConfig, kind: string) {
  const own = section.mode === 'plmin' ? section.cfg.mode : section.mode
  return kind === own || (kind === `frac-${own}` && hasDecimals(section))
}

/** Of a product or a quotient the first number decides. */
function hasDecimals({ mode, cfg }: QConfig) {
  switch (mode) {
    case 'plmin': return cfg.frac.mode !== '0'
    case 'multi': return cfg.diy?.multiplicand.frac !== '0'
    case 'divis': return (cfg.diy1?.dividend ?? cfg.nengshou?.dividend ?? cfg.diy2?.divisor)?.frac !== '0'
  }
}
