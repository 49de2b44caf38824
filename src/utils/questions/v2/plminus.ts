/** 加减综合 (addition and subtraction drill): converts the questions that the training service returns. */
import type { ConvertedQuestion } from './chainQuestions'
import type { ServiceReplyConverter } from './replyConverter'
import type { CalcType } from '@/config/drills'
import type { ChainItem } from '@/config/service/generationCalls'
import { calcAnswer, createChainQuestion, createQuestionSet } from './chainQuestions'

/**
 * With 扩位提速 (more digits), these drills ask two questions: 5+7, and then the same question with more digits, 15+17. In
 * other drills, 15+17 is the only question. Its `contrast` contains 5+7, which 听心算 reads aloud first.
 */
const drillsWithSeparateQuestions: CalcType[] = ['lightningcal', 'watchheartcal', 'watchbeadcal']

function convertItem({ list, difficult }: ChainItem, calcType: CalcType): ConvertedQuestion[] {
  const shortQuestion = createChainQuestion(list)
  if (!difficult)
    return [shortQuestion]
  const longQuestion = createChainQuestion(difficult)
  if (drillsWithSeparateQuestions.includes(calcType))
    return [shortQuestion, longQuestion]
  return [{ ...longQuestion, info: { ...longQuestion.info, contrast: calcAnswer(list) } }]
}

export const chainReplyConverter: ServiceReplyConverter<ChainItem[]> = {
  title: '加减综合',
  convert: (items, { calcType }) => createQuestionSet(items.flatMap(item => convertItem(item, calcType))),
}
