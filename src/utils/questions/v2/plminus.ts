/** 加减综合 (addition and subtraction drill): converts the questions that the training service returns. */
import type { ConvertedQuestion } from './convertedQuestions'
import type { ServiceReplyConverter } from './replyConverter'
import type { CalcType } from '@/config/drills'
import type { AddSubtractItem } from '@/config/service/generationCalls'
import { calcAnswer, createAddSubtractQuestion, createQuestionSet } from './convertedQuestions'

/**
 * With 扩位提速 (more digits), these drills ask two questions: 5+7, and then the same question with more digits, 15+17. In
 * other drills, 15+17 is the only question. Its `contrast` contains 5+7, which 听心算 reads aloud first.
 */
const drillsWithSeparateQuestions: CalcType[] = ['lightningcal', 'watchheartcal', 'watchbeadcal']

function convertItem({ list, difficult }: AddSubtractItem, calcType: CalcType): ConvertedQuestion[] {
  const shortQuestion = createAddSubtractQuestion(list)
  if (!difficult)
    return [shortQuestion]
  const longQuestion = createAddSubtractQuestion(difficult)
  if (drillsWithSeparateQuestions.includes(calcType))
    return [shortQuestion, longQuestion]
  return [{ ...longQuestion, info: { ...longQuestion.info, contrast: calcAnswer(list) } }]
}

export const addSubtractReplyConverter: ServiceReplyConverter<AddSubtractItem[]> = {
  title: '加减综合',
  convert: (items, { calcType }) => createQuestionSet(items.flatMap(item => convertItem(item, calcType))),
}
