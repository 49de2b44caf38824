/** Homework form of 基本功 (basic skills): the child sees or hears a number, and writes it or draws it as beads. */
import type { Fields } from './fieldTypes'
import type { SingleDrillForm } from './formTypes'
import type { BasicOptions, DrillAndOptions } from '@/config/drills'
import { iconOptions } from '@/utils/abacus/abacusDisplay'
import { createOptions, speechRateOptions } from './options'

type BasicDrill = keyof BasicOptions

/** The settings of all four drills. `calc` is the selected drill. */
interface BasicParams extends BasicOptions { calc: BasicDrill }

function initial(calc: BasicDrill): BasicParams {
  const listeningDefaults = { topic: false, readTopicMode: 'join', speed: 2, duration: 2, numberOfQuestions: 15 } as const
  return {
    calc,
    timer: { min: 3, max: 3, duration: 2, speed: 1, isDisturb: false, numberOfQuestions: 15, answer: false },
    tingshuxieshu: { min: 1, max: 1, ...listeningDefaults, answer: false },
    tingshubozhu: { min: 2, max: 2, ...listeningDefaults, graph: 'bead', visibleGraph: false, duboqu: false },
    kanzhuxieshu: { min: 3, max: 3, isFlicker: false, graph: 'bead', duration: 2, changeTopicDuration: 1, numberOfQuestions: 15, answer: false },
  }
}

/** The screen shows only the bead pictures. Screen readers say these names. */
const beadPictureNames: Record<string, string> = {
  bead: '橙色算珠',
  bead2: '蓝色算珠',
  bead3: '绿色算珠',
  bead4: '紫色算珠',
  ananas: '菠萝',
  strawberry: '草莓',
  dinosaur: '恐龙',
  basketball: '篮球',
  grape: '葡萄',
  peach: '桃子',
  cherry: '樱桃',
  football: '足球',
}
const beadPictureOptions = iconOptions.map(option => ({ ...option, label: beadPictureNames[option.value] ?? option.label }))

const yesNoOptions = createOptions([true, '是'], [false, '否'])
const durationField = { label: '展示时长', after: '秒', kind: 'number', min: 0.1, max: 15, step: 0.1 } as const

function createDigitCountFields(drill: BasicDrill, maxDigitCount = 12): Fields<BasicParams> {
  return [
    { path: `${drill}.min`, label: '最小位数', kind: 'number', min: 1, max: maxDigitCount, apart: true },
    { path: `${drill}.max`, label: '最大位数', kind: 'number', min: 1, max: maxDigitCount },
  ]
}

function createShowQuestionField(drill: 'tingshuxieshu' | 'tingshubozhu'): Fields<BasicParams> {
  return [
    { path: `${drill}.topic`, row: '', label: '题目', kind: 'cycle', options: createOptions([true, '显示'], [false, '隐藏']) },
  ]
}

function createReadingFields(drill: 'tingshuxieshu' | 'tingshubozhu', getHint?: (record: BasicParams) => string): Fields<BasicParams> {
  return [
    { path: `${drill}.readTopicMode`, row: '', label: '读题方式', after: getHint, kind: 'cycle', options: createOptions(['join', '连读'], ['single', '单读']) },
    { path: `${drill}.speed`, label: '语速', kind: 'cycle', options: speechRateOptions },
  ]
}

const drillFields: Record<BasicDrill, Fields<BasicParams>> = {
  timer: [
    ...createDigitCountFields('timer', 20),
    { path: 'timer.duration', ...durationField },
    { path: 'timer.isDisturb', label: '是否干扰', kind: 'cycle', options: yesNoOptions },
  ],
  tingshuxieshu: [
    ...createDigitCountFields('tingshuxieshu'),
    ...createShowQuestionField('tingshuxieshu'),
    ...createReadingFields('tingshuxieshu', ({ tingshuxieshu }) => tingshuxieshu.readTopicMode === 'join' ? '* 连读:如25读二十五' : '* 单读:如25读二, 五'),
  ],
  tingshubozhu: [
    ...createDigitCountFields('tingshubozhu'),
    ...createShowQuestionField('tingshubozhu'),
    { path: 'tingshubozhu.duration', ...durationField },
    { path: 'tingshubozhu.graph', row: '', label: '影像', kind: 'cycle', options: beadPictureOptions },
    { path: 'tingshubozhu.visibleGraph', label: '显示影像', kind: 'cycle', options: yesNoOptions },
    ...createReadingFields('tingshubozhu'),
  ],
  kanzhuxieshu: [
    ...createDigitCountFields('kanzhuxieshu'),
    { path: 'kanzhuxieshu.graph', label: '算珠样式', kind: 'cycle', options: beadPictureOptions },
    { path: 'kanzhuxieshu.isFlicker', label: '是否闪动', kind: 'cycle', options: yesNoOptions },
    { path: 'kanzhuxieshu.duration', ...durationField },
  ],
}

const drillLabels: [BasicDrill, string][] = [['timer', '看数记数'], ['tingshuxieshu', '听数写数'], ['tingshubozhu', '听数画珠'], ['kanzhuxieshu', '看珠写数']]

export function basic(): SingleDrillForm<BasicParams> {
  return {
    mode: 'basic',
    title: '基本功',
    hasQuestionCount: true,
    createRecord: () => initial('timer'),
    fields: [
      { path: 'calc', row: '类型', kind: 'choice', options: createOptions(...drillLabels) },
      ...drillLabels.map(([drill]) => ({ when: ({ calc }: BasicParams) => calc === drill, fields: drillFields[drill] })),
    ],
    adjustChoices: (record, changed, previousValue) => {
      if (changed === 'calc' && record.calc !== previousValue)
        Object.assign(record, initial(record.calc))
      const settings = record[record.calc]
      if (changed.endsWith('.min'))
        settings.max = Math.max(settings.max, settings.min)
      if (changed.endsWith('.max'))
        settings.min = Math.min(settings.min, settings.max)
    },
    drill: record => ({ calcType: record.calc, options: record[record.calc] }) as DrillAndOptions<BasicDrill>,
  }
}
