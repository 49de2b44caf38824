/** 综合题型: chains, products and quotients of freely chosen sizes, made on the device. A child has a screen for chains and one for the rest. */
import type { Form, OpenForm, Questions } from '../form'
import type { SettopicRecord } from './record'
import { arrangeWhole } from '../arrange'
import { chainFields, countOf, refusalOf, settleFirst } from '../chain'
import { valueAt } from '../form'
import { named } from '../options'
import { allModes, deviceModes } from '../questions'
import { products } from './products'
import { indivisible, quotients, settleDecimals } from './quotients'
import { initial } from './record'

/** It doesn't fit on one line. */
const isLong = ({ calc, plmin }: SettopicRecord) => calc === '加减算' && countOf(plmin) > 10

const isRepeat = ({ calc, multi }: SettopicRecord) => calc === '乘算' && multi.mode === 'repeat'

function settle(teacher: boolean): Form<SettopicRecord>['settle'] {
  return (record, changed, before) => {
    const { calc, multi, divis } = record
    if (changed === 'calc' || changed === 'multi.mode' || changed === 'divis.mode') {
      // A child begins anew with a tap on the chosen card; a teacher's marks change nothing then.
      if (teacher && before === valueAt(record, changed))
        return
      Object.assign(record, initial(teacher, calc))
      if (changed === 'multi.mode')
        record.multi.mode = multi.mode
      if (changed === 'divis.mode')
        record.divis.mode = divis.mode
      return
    }
    settleFirst(record.plmin, changed)
    settleDecimals(record, changed)
  }
}

const arrange: OpenForm<SettopicRecord>['arrange'] = (asking, record, changed) => {
  if (changed === 'calc' && record.calc !== '加减算')
    arrangeWhole(asking)
  if (changed === 'multi.mode' && isRepeat(record)) {
    asking.watchHeartCal.rollupdirect = 'row'
    for (const block of [asking.listenHeartCal, asking.lightningCal, asking.watchBeadCal])
      block.columnRow = 'row'
  }
  if (!changed || (changed.startsWith('plmin') && isLong(record)))
    asking.watchHeartCal.rollupdirect = 'column'
}

function questions(teacher: boolean): (record: SettopicRecord) => Questions {
  return (record) => {
    const isChain = record.calc === '加减算'
    const kind = isChain ? 'chain' : isRepeat(record) ? 'factors' : 'whole'
    return {
      kind,
      modes: isChain || teacher ? deviceModes : ['看心算', '听心算', '看珠算'],
      written: kind === 'factors' ? [] : !teacher ? ['看心算'] : isChain ? [] : allModes,
      layouts: kind === 'factors' || (isChain && teacher) ? [] : ['看心算', '看珠算'],
      strokes: isChain ? countOf(record.plmin) : 0,
      rolling: isLong(record) ? 'must' : 'may',
      twins: isChain,
    }
  }
}

function refusal(record: SettopicRecord) {
  if (record.calc === '加减算')
    return refusalOf(record.plmin)
  if (record.calc === '除算')
    return indivisible(record)
}

function settopicForm(teacher: boolean, form: Pick<OpenForm<SettopicRecord>, 'title' | 'fields'>, calc: SettopicRecord['calc']): OpenForm<SettopicRecord> {
  return {
    ...form,
    mode: 'settopic',
    initial: () => initial(teacher, calc),
    settle: settle(teacher),
    questions: questions(teacher),
    arrange,
    refusal,
    params: record => record,
  }
}

const calculation = (name: SettopicRecord['calc']) => ({ calc }: SettopicRecord) => calc === name

/** Every decimal place has room for a longer number. */
const chains = (teacher: boolean) => chainFields({ teacher, most: 200, longest: ({ frac }) => 10 + Number(frac.mode) })

export const plminCalc = () => settopicForm(false, { title: '加减算', fields: chains(false) }, '加减算')

export function multiDivisCalc() {
  return settopicForm(false, {
    title: '乘除算',
    fields: [
      { at: 'calc', kind: 'choice', look: 'cards', options: named('乘算', '除算') },
      { when: calculation('乘算'), fields: products(false) },
      { when: calculation('除算'), fields: quotients(false) },
    ],
  }, '乘算')
}

/** A teacher's row of a homework. */
export function settopic() {
  return settopicForm(true, {
    title: '综合题型',
    fields: [
      { at: 'calc', row: '算法', kind: 'choice', options: named('加减算', '乘算', '除算') },
      { when: calculation('加减算'), fields: chains(true) },
      { when: calculation('乘算'), fields: products(true) },
      { when: calculation('除算'), fields: quotients(true) },
    ],
  }, '加减算')
}
