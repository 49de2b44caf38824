/** 基本功, a teacher's row of a homework: single numbers, seen or heard, to be written or set in beads. */
import type { Fields, SingleForm } from './form'
import type { BasicOptions, DrillAndOptions } from '@/config/drills'
import { iconOptions } from '@/utils/abacus/picture'
import { listed, speechRates } from './options'

type Kind = keyof BasicOptions

/** All kinds at once, so that each is fresh when it is chosen. */
interface BasicParams extends BasicOptions { calc: Kind }

function initial(calc: Kind): BasicParams {
  const heard = { topic: false, readTopicMode: 'join', speed: 2, duration: 2, numberOfQuestions: 15 } as const
  return {
    calc,
    timer: { min: 3, max: 3, duration: 2, speed: 1, isDisturb: false, numberOfQuestions: 15, answer: false },
    tingshuxieshu: { min: 1, max: 1, ...heard, answer: false },
    tingshubozhu: { min: 2, max: 2, ...heard, graph: 'bead', visibleGraph: false, duboqu: false },
    kanzhuxieshu: { min: 3, max: 3, isFlicker: false, graph: 'bead', duration: 2, changeTopicDuration: 1, numberOfQuestions: 15, answer: false },
  }
}

const yesNo = listed([true, '是'], [false, '否'])
const duration = { label: '展示时长', after: '秒', kind: 'number', min: 0.1, max: 15, step: 0.1 } as const

function lengths(kind: Kind, most = 12): Fields<BasicParams> {
  return [
    { at: `${kind}.min`, label: '最小位数', kind: 'number', min: 1, max: most, apart: true },
    { at: `${kind}.max`, label: '最大位数', kind: 'number', min: 1, max: most },
  ]
}

function topic(kind: 'tingshuxieshu' | 'tingshubozhu'): Fields<BasicParams> {
  return [
    { at: `${kind}.topic`, row: '', label: '题目', kind: 'cycle', options: listed([true, '显示'], [false, '隐藏']) },
  ]
}

function reading(kind: 'tingshuxieshu' | 'tingshubozhu', hint?: (record: BasicParams) => string): Fields<BasicParams> {
  return [
    { at: `${kind}.readTopicMode`, row: '', label: '读题方式', after: hint, kind: 'cycle', options: listed(['join', '连读'], ['single', '单读']) },
    { at: `${kind}.speed`, label: '语速', kind: 'cycle', options: speechRates },
  ]
}

const fields: Record<Kind, Fields<BasicParams>> = {
  timer: [
    ...lengths('timer', 20),
    { at: 'timer.duration', ...duration },
    { at: 'timer.isDisturb', label: '是否干扰', kind: 'cycle', options: yesNo },
  ],
  tingshuxieshu: [
    ...lengths('tingshuxieshu'),
    ...topic('tingshuxieshu'),
    ...reading('tingshuxieshu', ({ tingshuxieshu }) => tingshuxieshu.readTopicMode === 'join' ? '* 连读:如25读二十五' : '* 单读:如25读二, 五'),
  ],
  tingshubozhu: [
    ...lengths('tingshubozhu'),
    ...topic('tingshubozhu'),
    { at: 'tingshubozhu.duration', ...duration },
    { at: 'tingshubozhu.graph', row: '', label: '影像', kind: 'cycle', options: iconOptions },
    { at: 'tingshubozhu.visibleGraph', label: '显示影像', kind: 'cycle', options: yesNo },
    ...reading('tingshubozhu'),
  ],
  kanzhuxieshu: [
    ...lengths('kanzhuxieshu'),
    { at: 'kanzhuxieshu.graph', label: '算珠样式', kind: 'cycle', options: iconOptions },
    { at: 'kanzhuxieshu.isFlicker', label: '是否闪动', kind: 'cycle', options: yesNo },
    { at: 'kanzhuxieshu.duration', ...duration },
  ],
}

const kinds: [Kind, string][] = [['timer', '看数记数'], ['tingshuxieshu', '听数写数'], ['tingshubozhu', '听数画珠'], ['kanzhuxieshu', '看珠写数']]

export function basic(): SingleForm<BasicParams> {
  return {
    mode: 'basic',
    title: '基本功',
    counted: true,
    initial: () => initial('timer'),
    fields: [
      { at: 'calc', row: '类型', kind: 'choice', options: listed(...kinds) },
      ...kinds.map(([kind]) => ({ when: ({ calc }: BasicParams) => calc === kind, fields: fields[kind] })),
    ],
    settle: (record, changed, before) => {
      if (changed === 'calc' && record.calc !== before)
        Object.assign(record, initial(record.calc))
      const block = record[record.calc]
      if (changed.endsWith('.min'))
        block.max = Math.max(block.max, block.min)
      if (changed.endsWith('.max'))
        block.min = Math.min(block.min, block.max)
    },
    drill: record => ({ calcType: record.calc, options: record[record.calc] }) as DrillAndOptions<Kind>,
  }
}
