/** 级别训练: the exam of a level by one of the grading standards, or practice of one kind of its questions. */
import type { Fields, Form, OpenForm, Side } from './form'
import type { LevelData } from '@/config/dataConfig/served'
import { levelFormat } from '@/utils/numbers'
import { isExam, isWhole, kindsAt, strokesAt } from '@/utils/questions/levels'
import { standardOf, standards } from '@/utils/questions/standards'
import { layOut } from './arrange'
import { named } from './options'
import { allModes, wholeModes } from './questions'

const [first] = Object.keys(standards) as [string]

const offered = ({ standard, level }: LevelData) => kindsAt(level, standardOf(standard))
const tile = (level: string) => Number(level) ? { value: level, label: levelFormat(level), unit: '级' } : { value: level, label: level }

function fields(teacher: boolean): Fields<LevelData> {
  return [
    { at: 'standard', kind: 'choice', look: 'cards', options: named(...Object.keys(standards)) },
    { at: 'mode', kind: 'choice', options: named('等级鉴定', teacher ? '专项训练' : '级别专项'), apart: true },
    { at: 'spacial', kind: 'several', options: offered, when: ({ mode }) => !isExam(mode) },
    { at: 'level', row: '', kind: 'choice', look: 'tiles', options: ({ standard }) => standardOf(standard).levels.map(tile) },
  ]
}

function settle(teacher: boolean): Form<LevelData>['settle'] {
  return (record, changed, before) => {
    const { spacial } = record
    if (changed === 'standard' && record.standard !== before) {
      record.level = standardOf(record.standard).levels[0]!
      record.spacial = record.spacial.filter(kind => offered(record).some(({ value }) => value === kind))
    }
    if (changed === 'level' && !(teacher && record.level === '段位'))
      record.spacial = []
    if (changed === 'spacial')
      record.spacial = record.spacial.slice(-1)
    // Another level may take away what was ticked.
    return record.spacial.length < spacial.length ? 'spacial' : changed
  }
}

export function leveldrillV2(side: Side): OpenForm<LevelData> {
  const teacher = side === 'teacher'
  return {
    mode: 'leveldrillV2',
    title: '级别训练',
    initial: () => ({ standard: first, mode: '等级鉴定', level: '10', spacial: [] }),
    fields: fields(teacher),
    settle: settle(teacher),
    questions: ({ mode, level, spacial }) => {
      const exam = isExam(mode)
      const whole = !exam && isWhole(spacial)
      return { kind: whole ? 'whole' : teacher && (exam || !spacial.length) ? 'any' : 'chain', modes: wholeModes, written: whole ? allModes : [], strokes: strokesAt(level), exam }
    },
    // Chains stand as they do on paper; the rule is the homework's only.
    arrange: (asking, { mode, spacial }, changed) => {
      const arranges = changed ? changed === 'spacial' : spacial.length && !isExam(mode)
      if (teacher && arranges)
        layOut(asking, spacial.length && !isWhole(spacial) ? 'column' : 'row')
    },
    refusal: ({ mode, spacial }) => isExam(mode) || spacial.length ? undefined : teacher ? '需要选择训练项目才能开始' : '需要选择附加项才能开始',
    params: (record, asking) => ({ calsName: record.mode, apiName: 'levelIssueSetApi', apiParams: { modecfgParams: asking, data: record } }),
  }
}
