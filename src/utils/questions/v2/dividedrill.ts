/** 除算训练: what the service makes of its quotients. */
import type { Made } from './chain'
import type { V2Drill } from './drill'
import type { V2GenParams } from '@/config/exercise'
import type { QuotientItem } from '@/config/service/generationCalls'
import { asSet } from './chain'
import { equation } from './equation'

const blanks = { bcs: 'o', cs: 't', s: 'tt' } as const

function question(item: QuotientItem, calsName: string): Made {
  const terms = { o: `${item.dividend}`, t: `${item.divisor}`, tt: `${item.quotient}` }
  const operands = [terms.o, `÷${terms.t}`]
  const rest = `${item.remainder ?? ''}`

  if (calsName === '九九填空' || calsName === '有余填空') {
    const key = item.type ? blanks[item.type] : ''
    const info = equation('divis', terms, { key, resultBlank: calsName === '有余填空' ? '( )' : '' })
    info.fillCol.f = rest
    if (calsName === '有余填空' && rest)
      info.format += `......${rest}`
    return { question: operands, answer: terms[key || 'tt'], info }
  }

  const info = equation('divis', terms)
  const made = { question: operands, answer: terms.tt, info }
  if (calsName === '错位相减')
    Object.assign(info, { isDislocation: true, disCol: item.lines?.map(String) ?? [] })
  if (calsName === '除算综合' && item.answer_str)
    made.answer = item.answer_str
  if (rest && (calsName === '错位相减' || calsName === '有余除算')) {
    info.fillCol.f = rest
    info.isRemainderBtn = calsName === '有余除算'
    made.answer = info.isRemainderBtn ? `${terms.tt}......${rest}` : rest
  }
  return made
}

export const dividedrillV2: V2Drill<QuotientItem[]> = {
  title: '除算训练',
  convert: (items, { params }) => asSet(items.map(item => question(item, (params as V2GenParams).calsName))),
}
