/** 除算训练: what the service makes of its quotients. */
import type { Made } from './chain'
import type { V2Drill } from './drill'
import type { V2GenParams } from '@/config/dataConfig/served'
import type { QaInfo } from '@/config/exercise'
import type { QuotientItem } from '@/config/service/generationCalls'
import { asSet } from './chain'
import { equation } from './equation'

type Terms = Pick<QaInfo['fillCol'], 'o' | 't' | 'tt' | 'f'>
/** What is asked for, and how it is written. */
type Shape = (terms: Terms, item: QuotientItem) => Omit<Made, 'question'>

const plain = (terms: Terms, changes: Partial<QaInfo> = {}) => ({ answer: terms.tt, info: { ...equation('divis', terms), ...changes } })

const blanks = { bcs: 'o', cs: 't', s: 'tt' } as const

/** One of the three numbers is to be filled in. A remainder stands behind them, so the place of the quotient is shown too. */
function gap(withRemainder: boolean): Shape {
  return (terms, { type }) => {
    const key = type ? blanks[type] : ''
    const info = equation('divis', terms, { key, resultBlank: withRemainder ? '( )' : '' })
    return { answer: terms[key || 'tt'], info: withRemainder && terms.f ? { ...info, format: `${info.format}......${terms.f}` } : info }
  }
}

/** The operations that ask for more than a quotient. */
const shapes: Partial<Record<V2GenParams['apiName'], Shape>> = {
  jiujiuFillGapApi: gap(false),
  fillInRemainderApi: gap(true),
  dislocationMinusApi: (terms, { lines = [] }) =>
    ({ ...plain(terms, { isDislocation: true, disCol: lines.map(String) }), answer: terms.f || terms.tt }),
  remainderDivisionApi: terms => terms.f ? { ...plain(terms, { isRemainderBtn: true }), answer: `${terms.tt}......${terms.f}` } : plain(terms),
  divisionQuestionsApi: (terms, { answer_str }) => ({ ...plain(terms), answer: answer_str || terms.tt }),
}

function question(item: QuotientItem, { apiName }: V2GenParams): Made {
  const terms = { o: `${item.dividend}`, t: `${item.divisor}`, tt: `${item.quotient}`, f: `${item.remainder ?? ''}` }
  const shaped = shapes[apiName]?.(terms, item) ?? plain(terms)
  return { ...shaped, question: [terms.o, `÷${terms.t}`] }
}

export const dividedrillV2: V2Drill<QuotientItem[]> = {
  title: '除算训练',
  convert: (items, { params }) => asSet(items.map(item => question(item, params))),
}
