/** 级别训练 (level drill): exams of the grading standards, and special drills with one kind of question. */
import type { ConvertedQuestion } from './chainQuestions'
import type { ServiceReplyConverter } from './replyConverter'
import type { LevelData } from '@/config/dataConfig/serviceDrillParams'
import type { LevelItem, LevelQuestions } from '@/config/service/generationCalls'
import { createGenerationRequest } from '@/config/service/generationCalls'
import { getGradingStandard } from '../gradingStandards'
import { createQaInfo } from '../qaInfo'
import { createChainQuestion, createQuestionSet } from './chainQuestions'

/** Kinds of questions in a special drill. The service expects the index in this list, or 3 for divisions. */
const questionKinds = ['plus', 'plmin', 'multi']

export function createLevelRequest({ standard, mode, level, spacial: [questionKind = ''] }: LevelData) {
  const isExam = mode === '等级鉴定'
  return createGenerationRequest(getGradingStandard(standard).serviceCallName, {
    grade: Number(level) || null,
    identify_train: isExam ? 1 : 2,
    train_type: isExam ? 0 : questionKinds.includes(questionKind) ? questionKinds.indexOf(questionKind) : questionKinds.length,
    is_statistics: false,
  })
}

function convertChain({ list, answer }: LevelItem): ConvertedQuestion {
  const { question, info } = createChainQuestion(list)
  return { question, answer: `${answer}`, info: { ...info, format: info.format + answer } }
}

function createItemConverter(type: 'multi' | 'divis', sign: string) {
  return ({ list: [first, second], answer }: LevelItem): ConvertedQuestion => ({
    question: [`${first}`, `${sign}${second}`],
    answer: `${answer}`,
    info: createQaInfo(type, `${first}${sign}${second}=${answer}`),
  })
}

export const levelReplyConverter: ServiceReplyConverter<LevelQuestions> = {
  title: '级别训练',
  convert: ({ addition_subtraction, multiplication, division }) => {
    const filterVisible = (items: LevelItem[] = []) => items.filter(({ quality }) => quality)
    return createQuestionSet([
      ...filterVisible(addition_subtraction?.flat()).map(convertChain),
      ...filterVisible(multiplication).map(createItemConverter('multi', 'x')),
      ...filterVisible(division).map(createItemConverter('divis', '÷')),
    ])
  },
}
