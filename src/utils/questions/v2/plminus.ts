/** 加减综合 (addition and subtraction drill): converts the questions that the training service returns. */
import type { Made } from './chain'
import type { V2Drill } from './drill'
import type { CalcType } from '@/config/drills'
import type { ChainItem } from '@/config/service/generationCalls'
import { asSet, calcAnswer, chainQuestion } from './chain'

/**
 * Drills that ask a chain and the same chain with more digits as two questions, such as 5+7 and then 15+17. Other
 * drills ask both chains in one question.
 */
const drillsWithSeparateQuestions: CalcType[] = ['lightningcal', 'watchheartcal', 'watchbeadcal']

function convertItem({ list, difficult }: ChainItem, calcType: CalcType): Made[] {
  const shortChain = chainQuestion(list)
  if (!difficult)
    return [shortChain]
  const longChain = chainQuestion(difficult)
  if (drillsWithSeparateQuestions.includes(calcType))
    return [shortChain, longChain]
  return [{ ...longChain, info: { ...longChain.info, contrast: calcAnswer(list) } }]
}

export const plminusV2: V2Drill<ChainItem[]> = {
  title: '加减综合',
  convert: (items, { calcType }) => asSet(items.flatMap(item => convertItem(item, calcType))),
}
