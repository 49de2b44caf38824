/** 级别训练 (level drill): exams of the grading standards, and special drills with one kind of question. */
import type { Made } from './chain'
import type { V2Drill } from './drill'
import type { LevelData } from '@/config/dataConfig/served'
import type { LevelItem, LevelSheet } from '@/config/service/generationCalls'
import { ask } from '@/config/service/generationCalls'
import { qaInfo } from '../qaInfo'
import { standardOf } from '../standards'
import { asSet, chainQuestion } from './chain'

/** Kinds of questions in a special drill. The service expects the index in this list, or 3 for divisions. */
const questionKinds = ['plus', 'plmin', 'multi']

export function askLevel({ standard, mode, level, spacial: [questionKind = ''] }: LevelData) {
  const isExam = mode === '等级鉴定'
  return ask(standardOf(standard).operation, {
    grade: Number(level) || null,
    identify_train: isExam ? 1 : 2,
    train_type: isExam ? 0 : questionKinds.includes(questionKind) ? questionKinds.indexOf(questionKind) : questionKinds.length,
    is_statistics: false,
  })
}

function convertChain({ list, answer }: LevelItem): Made {
  const { question, info } = chainQuestion(list)
  return { question, answer: `${answer}`, info: { ...info, format: info.format + answer } }
}

function createItemConverter(type: 'multi' | 'divis', sign: string) {
  return ({ list: [first, second], answer }: LevelItem): Made => ({
    question: [`${first}`, `${sign}${second}`],
    answer: `${answer}`,
    info: qaInfo(type, `${first}${sign}${second}=${answer}`),
  })
}

export const leveldrillV2: V2Drill<LevelSheet> = {
  title: '级别训练',
  convert: ({ addition_subtraction, multiplication, division }) => {
    const filterVisible = (items: LevelItem[] = []) => items.filter(({ quality }) => quality)
    return asSet([
      ...filterVisible(addition_subtraction?.flat()).map(convertChain),
      ...filterVisible(multiplication).map(createItemConverter('multi', 'x')),
      ...filterVisible(division).map(createItemConverter('divis', '÷')),
    ])
  },
}
