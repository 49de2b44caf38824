/** 乘算训练: what the service makes of its products. */
import type { Made } from './chain'
import type { V2Drill } from './drill'
import type { V2GenParams } from '@/config/exercise'
import type { ProductItem } from '@/config/service/generationCalls'
import { asSet } from './chain'
import { equation } from './equation'

function question(item: ProductItem, { calsName, apiParams }: V2GenParams): Made {
  const [o, t, tt, answer] = [item.multiplier, item.multiplicand, item.product, item.answer].map(String) as [string, string, string, string]
  const made = { question: [o, `x${t}`], answer, info: equation('multi', { o, t, tt }) }

  if (calsName === '九九口诀' && apiParams.isFill) {
    const key = !o ? 'o' : !t ? 't' : !tt ? 'tt' : ''
    const terms = { o: o || answer, t: t || answer, tt: tt || answer }
    return { question: [terms.o, `x${terms.t}`], answer, info: equation('multi', terms, { key }) }
  }
  if (calsName === '错位相加')
    Object.assign(made.info, { isDislocation: true, disCol: item.topic?.map(String) ?? [] })
  if (calsName === '本个后进' && item.thisNumber !== undefined && item.behindNumber !== undefined)
    Object.assign(made.info, { isAnsCol: true, ansCol: [`${item.thisNumber}`, `${item.behindNumber}`] })
  return made
}

export const multidrillV2: V2Drill<ProductItem[]> = {
  title: '乘算训练',
  convert: (items, { params }) => asSet(items.map(item => question(item, params as V2GenParams))),
}
