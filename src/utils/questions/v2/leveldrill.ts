/** 级别训练: the exams of the grading standards, and special drills of one kind of question. */
import type { Made } from './chain'
import type { V2Drill } from './drill'
import type { LevelData } from '@/config/dataConfig/served'
import type { LevelItem, LevelSheet } from '@/config/service/generationCalls'
import { ask } from '@/config/service/generationCalls'
import { qaInfo } from '../qaInfo'
import { standardOf } from '../standards'
import { asSet, chainQuestion } from './chain'

const kinds = ['plus', 'plmin', 'multi']

export function askLevel({ standard, mode, level, spacial: [kind = ''] }: LevelData) {
  const exam = mode === '等级鉴定'
  return ask(standardOf(standard).operation, {
    grade: Number(level) || null,
    identify_train: exam ? 1 : 2,
    train_type: exam ? 0 : kinds.includes(kind) ? kinds.indexOf(kind) : kinds.length,
    is_statistics: false,
  })
}

function chainItem({ list, answer }: LevelItem): Made {
  const { question, info } = chainQuestion(list)
  return { question, answer: `${answer}`, info: { ...info, format: info.format + answer } }
}

function pairItem(type: 'multi' | 'divis', sign: string) {
  return ({ list: [first, second], answer }: LevelItem): Made => ({
    question: [`${first}`, `${sign}${second}`],
    answer: `${answer}`,
    info: qaInfo(type, `${first}${sign}${second}=${answer}`),
  })
}

export const leveldrillV2: V2Drill<LevelSheet> = {
  title: '级别训练',
  convert: ({ addition_subtraction, multiplication, division }) => {
    const asked = (items: LevelItem[] = []) => items.filter(({ quality }) => quality)
    return asSet([
      ...asked(addition_subtraction?.flat()).map(chainItem),
      ...asked(multiplication).map(pairItem('multi', 'x')),
      ...asked(division).map(pairItem('divis', '÷')),
    ])
  },
}
