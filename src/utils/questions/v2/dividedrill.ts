/** 除算训练 (division drill): converts the questions that the training service returns. */
import type { ConvertedQuestion } from './convertedQuestions'
import type { ServiceReplyConverter } from './replyConverter'
import type { V2GenParams } from '@/config/dataConfig/serviceDrillParams'
import type { QaInfo } from '@/config/exercise'
import type { DivisionItem } from '@/config/service/generationCalls'
import { createQuestionSet } from './convertedQuestions'
import { createEquationDisplayInfo, createFillInDisplayInfo } from './equationDisplayInfo'

/** `o` dividend, `t` divisor, `tt` quotient, `f` remainder. */
type Terms = Pick<QaInfo['fillCol'], 'o' | 't' | 'tt' | 'f'>
/** Returns the expected answer of a division, and how the question is displayed. */
type CreateAnswerAndInfo = (terms: Terms, item: DivisionItem) => Omit<ConvertedQuestion, 'question'>

const askForQuotient = (terms: Terms, infoChanges: Partial<QaInfo> = {}) => ({ answer: terms.tt, info: { ...createEquationDisplayInfo('divis', terms), ...infoChanges } })

const termOfServiceName = { bcs: 'o', cs: 't', s: 'tt' } as const

/**
 * Returns a converter for fill-in questions, in which one number is missing. If the questions can have a remainder, a
 * missing quotient is displayed as "( )": 25÷4=( )......1. Otherwise, a missing quotient is left out: 56÷8=.
 */
function askForMissingNumber(hasRemainder: boolean): CreateAnswerAndInfo {
  return (terms, { type }) => {
    const missingTerm = type ? termOfServiceName[type] : undefined
    const info = missingTerm
      ? createFillInDisplayInfo('divis', terms, missingTerm, hasRemainder ? '( )' : '')
      : createEquationDisplayInfo('divis', terms)
    return { answer: terms[missingTerm ?? 'tt'], info: hasRemainder && terms.f ? { ...info, format: `${info.format}......${terms.f}` } : info }
  }
}

/** Converters for the service calls whose questions differ from a normal division in their answer or display. */
const specialCalls: Partial<Record<V2GenParams['apiName'], CreateAnswerAndInfo>> = {
  jiujiuFillGapApi: askForMissingNumber(false),
  fillInRemainderApi: askForMissingNumber(true),
  dislocationMinusApi: (terms, { lines = [] }) =>
    ({ ...askForQuotient(terms, { isDislocation: true, disCol: lines.map(String) }), answer: terms.f || terms.tt }),
  remainderDivisionApi: terms => terms.f ? { ...askForQuotient(terms, { isRemainderBtn: true }), answer: `${terms.tt}......${terms.f}` } : askForQuotient(terms),
  divisionQuestionsApi: (terms, { answer_str }) => ({ ...askForQuotient(terms), answer: answer_str || terms.tt }),
}

function convertItem(item: DivisionItem, { apiName }: V2GenParams): ConvertedQuestion {
  const terms = { o: `${item.dividend}`, t: `${item.divisor}`, tt: `${item.quotient}`, f: `${item.remainder ?? ''}` }
  const answerAndInfo = specialCalls[apiName]?.(terms, item) ?? askForQuotient(terms)
  return { ...answerAndInfo, question: [terms.o, `÷${terms.t}`] }
}

export const divisionReplyConverter: ServiceReplyConverter<DivisionItem[]> = {
  title: '除算训练',
  convert: (items, { params }) => createQuestionSet(items.map(item => convertItem(item, params))),
}
