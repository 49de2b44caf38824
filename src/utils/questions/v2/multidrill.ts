/** 乘算训练 (multiplication drill): converts the questions that the training service returns. */
import type { Made } from './chain'
import type { V2Drill } from './drill'
import type { V2GenParams } from '@/config/dataConfig/served'
import type { QaInfo } from '@/config/exercise'
import type { ProductItem } from '@/config/service/generationCalls'
import { asSet } from './chain'
import { equation } from './equation'

/** `o` first factor, `t` second factor, `tt` product. */
type Terms = Record<'o' | 't' | 'tt', string>
/** Returns the operands of a multiplication, and how the question is displayed. */
type CreateQuestionAndInfo = (terms: Terms, item: ProductItem, requestBody: object) => Omit<Made, 'answer'>

const askForProduct = (terms: Terms, infoChanges: Partial<QaInfo> = {}) => ({ question: [terms.o, `x${terms.t}`], info: { ...equation('multi', terms), ...infoChanges } })

/** Converters for service calls whose questions are displayed differently from a normal multiplication. */
const specialCalls: Partial<Record<V2GenParams['apiName'], CreateQuestionAndInfo>> = {
  // In a fill-in question, the service sends an empty text for the missing number.
  jiujiuFormulaApi: (terms, { answer }, requestBody) => {
    const key = 'isFill' in requestBody && requestBody.isFill ? (['o', 't', 'tt'] as const).find(name => !terms[name]) : undefined
    if (!key)
      return askForProduct(terms)
    const completeTerms = { ...terms, [key]: `${answer}` }
    return { ...askForProduct(completeTerms), info: equation('multi', completeTerms, { key }) }
  },
  dislocationAddApi: (terms, { topic = [] }) => askForProduct(terms, { isDislocation: true, disCol: topic.map(String) }),
  behindMultipliApi: (terms, { thisNumber, behindNumber }) =>
    askForProduct(terms, thisNumber === undefined || behindNumber === undefined ? {} : { isAnsCol: true, ansCol: [`${thisNumber}`, `${behindNumber}`] }),
}

function convertItem(item: ProductItem, { apiName, apiParams }: V2GenParams): Made {
  const terms = { o: `${item.multiplier}`, t: `${item.multiplicand}`, tt: `${item.product}` }
  const questionAndInfo = specialCalls[apiName]?.(terms, item, apiParams) ?? askForProduct(terms)
  return { ...questionAndInfo, answer: `${item.answer}` }
}

export const multidrillV2: V2Drill<ProductItem[]> = {
  title: '乘算训练',
  convert: (items, { params }) => asSet(items.map(item => convertItem(item, params))),
}
