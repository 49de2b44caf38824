/** 乘算训练 (multiplication drill): converts the questions that the training service returns. */
import type { ConvertedQuestion } from './convertedQuestions'
import type { ServiceReplyConverter } from './replyConverter'
import type { V2GenParams } from '@/config/dataConfig/serviceDrillParams'
import type { QaInfo } from '@/config/exercise'
import type { MultiplicationItem } from '@/config/service/generationCalls'
import { createQuestionSet } from './convertedQuestions'
import { createEquationDisplayInfo, createFillInDisplayInfo } from './equationDisplayInfo'

/** `o` first factor, `t` second factor, `tt` product. */
type Terms = Record<'o' | 't' | 'tt', string>
/** Returns the operands of a multiplication, and how the question is displayed. */
type CreateQuestionAndInfo = (terms: Terms, item: MultiplicationItem, requestBody: object) => Omit<ConvertedQuestion, 'answer'>

const askForProduct = (terms: Terms, infoChanges: Partial<QaInfo> = {}) => ({ question: [terms.o, `x${terms.t}`], info: { ...createEquationDisplayInfo('multi', terms), ...infoChanges } })

/** Converters for service calls whose questions are displayed differently from a normal multiplication. */
const specialCalls: Partial<Record<V2GenParams['apiName'], CreateQuestionAndInfo>> = {
  // In a fill-in question, the service sends an empty text for the missing number.
  jiujiuFormulaApi: (terms, { answer }, requestBody) => {
    const key = 'isFill' in requestBody && requestBody.isFill ? (['o', 't', 'tt'] as const).find(name => !terms[name]) : undefined
    if (!key)
      return askForProduct(terms)
    const completeTerms = { ...terms, [key]: `${answer}` }
    return { ...askForProduct(completeTerms), info: createFillInDisplayInfo('multi', completeTerms, key) }
  },
  dislocationAddApi: (terms, { topic = [] }) => askForProduct(terms, { isDislocation: true, disCol: topic.map(String) }),
  behindMultipliApi: (terms, { thisNumber, behindNumber }) =>
    askForProduct(terms, thisNumber === undefined || behindNumber === undefined ? {} : { isAnsCol: true, ansCol: [`${thisNumber}`, `${behindNumber}`] }),
}

function convertItem(item: MultiplicationItem, { apiName, apiParams }: V2GenParams): ConvertedQuestion {
  const terms = { o: `${item.multiplier}`, t: `${item.multiplicand}`, tt: `${item.product}` }
  const questionAndInfo = specialCalls[apiName]?.(terms, item, apiParams) ?? askForProduct(terms)
  return { ...questionAndInfo, answer: `${item.answer}` }
}

export const multiplicationReplyConverter: ServiceReplyConverter<MultiplicationItem[]> = {
  title: '乘算训练',
  convert: (items, { params }) => createQuestionSet(items.map(item => convertItem(item, params))),
}
