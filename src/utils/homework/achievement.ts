/** What a student achieved in a homework, as the student and the teacher read it. Only the latest run of each task counts. */
import type { Answered } from './tasks'
import type { CalcType, OwnDrill } from '@/config/drills'
import type { CalcCfg, ExerciseMode } from '@/config/exercise'
import type { SubHomework, V2Mode } from '@/config/service'
import type { RadarRow } from '@/utils/canvas/chart'
import { sumBy } from 'es-toolkit'
import { calcTypeFormal } from '@/config/drills'
import { percent, rate } from '../practice/summary'
import { latestSubmission } from './tasks'

export interface Achievement {
  /** One entry for each task that was done. */
  chart: RadarRow[]
  totalSmallCount: number
  incorrectTotalCount: number
  /** "91%"; "-" where nothing was asked. */
  correctRate: string
}

export function achievement(detail: Answered): Achievement {
  const done = detail.subHomework.flatMap((task) => {
    const run = latestSubmission(detail, task)
    if (!run)
      return []
    const right = Number(run.correct_count)
    const wrong = Number(run.incorrect_count)
    return [{ label: labelOf(task), right, wrong, all: right + wrong }]
  })
  const total = sumBy(done, task => task.all)
  const wrong = sumBy(done, task => task.wrong)
  return {
    chart: done.map(({ label, right, all }) => ({ label, value: all ? `${percent(right, all)}` : '0' })),
    totalSmallCount: total,
    incorrectTotalCount: wrong,
    correctRate: rate(total - wrong, total),
  }
}

/** Good enough for a poster. */
export const isPresentable = ({ correctRate }: Achievement) => Number.parseInt(correctRate) >= 60

const text = (value: unknown) => typeof value === 'string' ? value : ''
const level = (params: Record<string, unknown>) => typeof params.level === 'number' ? `${params.level}级` : ''

type Head = [name: string, asked: (params: Record<string, unknown>) => string]

/** Tasks with questions made on the device are named after what their parameters ask for. */
const heads: Record<Exclude<ExerciseMode, V2Mode | OwnDrill | 'basic'>, Head> = {
  settopic: ['综合出题', ({ calc }) => text(calc)],
  formulas: ['口诀出题', ({ formulasGroup }) => text(formulasGroup)],
  expertdrill: ['能手出题', level],
  leveldrill: ['级别出题', level],
}
const namedDrills: CalcType[] = ['watchheartcal', 'listenheartcal', 'lightningcal', 'watchbeadcal']

/** The name of a task on the chart, in one or two lines. */
function labelOf({ homework_content: { title, data } }: SubHomework): string {
  // An oral task has no configuration.
  const { exerciseMode, calcType, params }: Partial<CalcCfg> = data
  const head = exerciseMode && (heads as Partial<Record<ExerciseMode, Head>>)[exerciseMode]
  if (!head)
    return title.split(' · ').slice(0, 2).filter(Boolean).join('\n')
  const [name, asked] = head
  const lines = [name, asked({ ...params })].filter(Boolean).join('\n')
  const drill = namedDrills.find(named => named === calcType)
  return drill ? `${lines} · ${calcTypeFormal[drill].label}` : lines
}
