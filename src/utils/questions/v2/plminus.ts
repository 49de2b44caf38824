/** 加减综合 (addition and subtraction drill): converts the questions that the training service returns. */
import type { ConvertedQuestion } from './chainQuestions'
import type { ServiceReplyConverter } from './replyConverter'
import type { CalcType } from '@/config/drills'
import type { ChainItem } from '@/config/service/generationCalls'
import { calcAnswer, createChainQuestion, createQuestionSet } from './chainQuestions'

/**
 * Drills that ask a chain and the same chain with more digits as two questions, such as 5+7 and then 15+17. Other
 * drills ask both chains in one question.
 */
const drillsWithSeparateQuestions: CalcType[] = ['lightningcal', 'watchheartcal', 'watchbeadcal']

function convertItem({ list, difficult }: ChainItem, calcType: CalcType): ConvertedQuestion[] {
  const shortChain = createChainQuestion(list)
  if (!difficult)
    return [shortChain]
  const longChain = createChainQuestion(difficult)
  if (drillsWithSeparateQuestions.includes(calcType))
    return [shortChain, longChain]
  return [{ ...longChain, info: { ...longChain.info, contrast: calcAnswer(list) } }]
}

export const chainReplyConverter: ServiceReplyConverter<ChainItem[]> = {
  title: '加减综合',
  convert: (items, { calcType }) => createQuestionSet(items.flatMap(item => convertItem(item, calcType))),
}
