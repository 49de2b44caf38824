/** 加减综合: what the service makes of its chains. */
import type { Made } from './chain'
import type { V2Drill } from './drill'
import type { CalcType } from '@/config/drills'
import type { ChainItem } from '@/config/service/generationCalls'
import { asSet, calcAnswer, chainQuestion } from './chain'

/** These drills show a chain and its extension one after the other; the others ask the extension and keep the chain beside it. */
const inTurn: CalcType[] = ['lightningcal', 'watchheartcal', 'watchbeadcal']

function questionsOf({ list, difficult }: ChainItem, calcType: CalcType): Made[] {
  const plain = chainQuestion(list)
  if (!difficult)
    return [plain]
  const extended = chainQuestion(difficult)
  if (inTurn.includes(calcType))
    return [plain, extended]
  return [{ ...extended, info: { ...extended.info, contrast: calcAnswer(list) } }]
}

export const plminusV2: V2Drill<ChainItem[]> = {
  title: '加减综合',
  convert: (items, { calcType }) => asSet(items.flatMap(item => questionsOf(item, calcType))),
}
