/** 级别出题 and 能手出题: the exam of a level, or practice of chosen kinds of its questions, made on the device. */
import type { Fields, OpenForm } from './form'
import type { LevelDrillParam } from '@/config/dataConfig/params'
import { isExam, isWhole, kindsAt, levelsFrom, strokesAt } from '@/utils/questions/levels'
import { named } from './options'
import { allModes, deviceModes } from './questions'

const mental = '珠心算等级鉴定(2020)'
const expert = '新少儿能手鉴定'

type Definition = Pick<OpenForm<LevelDrillParam>, 'title' | 'mode' | 'fields' | 'questions'> & { record: Omit<LevelDrillParam, 'spacial'> }

/** Chains don't go together with products and quotients: the kinds of the last tick stay. */
function keepPair(kinds: string[]) {
  const [last] = kinds.slice(-1)
  return kinds.filter(kind => isWhole([kind]) === isWhole([last!]))
}

function levelForm({ record: begun, ...form }: Definition): OpenForm<LevelDrillParam> {
  return {
    ...form,
    initial: () => ({ ...begun, spacial: [] }),
    settle: (record, changed) => {
      if (changed === 'level')
        record.spacial = []
      if (changed === 'spacial')
        record.spacial = keepPair(record.spacial)
    },
    refusal: ({ mode, spacial }) => isExam(mode) || spacial.length ? undefined : '需要选择附加项才能开始',
    params: record => record,
  }
}

interface Screen {
  title: string
  standard: string
  mode: LevelDrillParam['mode']
  /** The level with the highest number; it is chosen at first. */
  easiest: number
  /** The easiest level with quotients. */
  divis?: number
}

/** A child's screen has one standard, and either its exams or its special drills. */
function screen({ title, standard, mode, easiest, divis = 5 }: Screen) {
  const exam = isExam(mode)
  const forExperts = standard === expert
  const options = levelsFrom(easiest).map(level => ({ value: level, label: `${level}`, unit: '级' }))
  const fields: Fields<LevelDrillParam> = exam
    ? [{ at: 'level', kind: 'choice', look: 'board', options }]
    : [
        { at: 'level', kind: 'choice', look: 'tiles', options },
        { at: 'spacial', row: '题型', after: '小贴士：加减与乘除，不能结合', kind: 'several', options: ({ level }) => kindsAt(level, { multi: 6, divis }) },
      ]
  return () => levelForm({
    title,
    mode: forExperts ? 'expertdrill' : 'leveldrill',
    record: { standard, mode, level: easiest },
    fields,
    questions: ({ spacial }) => ({
      kind: isWhole(spacial) ? 'whole' : 'chain',
      modes: forExperts ? deviceModes : ['看心算', '听心算', '看珠算'],
      written: ['看心算'],
      layouts: isWhole(spacial) ? ['看珠算'] : exam || spacial.length ? ['看心算'] : [],
      strokes: forExperts ? 15 : 0,
      exam,
    }),
  })
}

export const levelIdentify = screen({ title: '等级鉴定', standard: mental, mode: '等级鉴定', easiest: 10 })
export const levelIdentifySazl = screen({ title: '世奥珠联级别鉴定', standard: '世奥珠联', mode: '等级鉴定', easiest: 12 })
export const expertIdentify = screen({ title: '能手鉴定', standard: expert, mode: '能手鉴定', easiest: 8 })
export const levelSpecial = screen({ title: '级别专项', standard: mental, mode: '级别专项', easiest: 10 })
export const expertSpecial = screen({ title: '能手专项', standard: expert, mode: '能手专项', easiest: 8, divis: 6 })

/** A teacher's row of a homework. */
export function leveldrill() {
  return levelForm({
    title: '级别出题',
    mode: 'leveldrill',
    record: { standard: mental, mode: '等级鉴定', level: 10 },
    fields: [
      { at: 'mode', label: '题目分类', kind: 'cycle', options: named('等级鉴定', '级别专项'), picked: true },
      { at: 'level', label: '级别', kind: 'cycle', options: levelsFrom(10).map(level => ({ value: level, label: `${level}级` })), picked: true },
      { at: 'spacial', row: '题型', apart: true, kind: 'several', options: ({ level }) => kindsAt(level, { multi: 6, divis: 5 }), when: ({ mode }) => !isExam(mode) },
    ],
    questions: ({ mode, level, spacial }) => {
      const exam = isExam(mode)
      const whole = !exam && isWhole(spacial)
      return { kind: whole ? 'whole' : 'chain', modes: deviceModes, written: whole ? allModes : [], layouts: whole ? ['看心算', '看珠算'] : [], strokes: strokesAt(level), exam }
    },
  })
}
