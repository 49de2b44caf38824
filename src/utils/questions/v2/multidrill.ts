/** 乘算训练: what the service makes of its products. */
import type { Made } from './chain'
import type { V2Drill } from './drill'
import type { V2GenParams } from '@/config/dataConfig/served'
import type { QaInfo } from '@/config/exercise'
import type { ProductItem } from '@/config/service/generationCalls'
import { asSet } from './chain'
import { equation } from './equation'

type Terms = Record<'o' | 't' | 'tt', string>
/** The question, and how it is written. */
type Shape = (terms: Terms, item: ProductItem, sent: object) => Omit<Made, 'answer'>

const plain = (terms: Terms, changes: Partial<QaInfo> = {}) => ({ question: [terms.o, `x${terms.t}`], info: { ...equation('multi', terms), ...changes } })

/** The operations that ask for more than a product. */
const shapes: Partial<Record<V2GenParams['apiName'], Shape>> = {
  // One of the three numbers may be left out.
  jiujiuFormulaApi: (terms, { answer }, sent) => {
    const key = 'isFill' in sent && sent.isFill ? (['o', 't', 'tt'] as const).find(part => !terms[part]) : undefined
    if (!key)
      return plain(terms)
    const whole = { ...terms, [key]: `${answer}` }
    return { ...plain(whole), info: equation('multi', whole, { key }) }
  },
  dislocationAddApi: (terms, { topic = [] }) => plain(terms, { isDislocation: true, disCol: topic.map(String) }),
  behindMultipliApi: (terms, { thisNumber, behindNumber }) =>
    plain(terms, thisNumber === undefined || behindNumber === undefined ? {} : { isAnsCol: true, ansCol: [`${thisNumber}`, `${behindNumber}`] }),
}

function question(item: ProductItem, { apiName, apiParams }: V2GenParams): Made {
  const terms = { o: `${item.multiplier}`, t: `${item.multiplicand}`, tt: `${item.product}` }
  const shaped = shapes[apiName]?.(terms, item, apiParams) ?? plain(terms)
  return { ...shaped, answer: `${item.answer}` }
}

export const multidrillV2: V2Drill<ProductItem[]> = {
  title: '乘算训练',
  convert: (items, { params }) => asSet(items.map(item => question(item, params))),
}
