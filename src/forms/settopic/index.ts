/** 综合题型: chains, products and quotients of freely chosen sizes, made on the device. A child has a screen for chains and one for the rest. */
import type { Field, Fields, Form, OpenForm, Path, Questions } from './form'
import type { DivisCfg, MultiCfg, SettopicParams } from '@/config/dataConfig/params'
import { counts } from '@/utils/questions/counts'
import { arrangeWhole } from './arrange'
import { chainFields, countOf, places, refusalOf, settleFirst } from './chain'
import { valueAt } from './form'
import { listed, named, yesNo } from './options'
import { allModes, deviceModes } from './questions'

/** With the settings of every type at once, so that each is as it was left when it is chosen again. */
export interface SettopicRecord extends SettopicParams {
  calc: '加减算' | '乘算' | '除算'
  multi: Required<MultiCfg>
  divis: Required<Omit<DivisCfg, 'nengshou'>>
}

const sized = (digits = 1) => ({ digits, frac: '0' })

export function initial(teacher: boolean, calc: SettopicRecord['calc']): SettopicRecord {
  return {
    calc,
    plmin: { mode: 'plus', digits: counts(0, teacher ? {} : { digit2: 2 }), fdigits: 0, frac: { mode: '0', digits: { digit1: 0, digit2: 0 } } },
    multi: {
      mode: 'diy',
      diy: { multiplicand: sized(teacher ? 2 : 1), multiplier: sized(), isMultiSwitch: false },
      onetick: { mode: 'multiplicand', multiplicand: { ...sized(), value: 1 }, multiplier: { ...sized(), value: 1 } },
      repeat: { mindigits: 1, maxdigits: 1, strokes: 3, frac: '0' },
    },
    divis: {
      mode: 'diy1',
      diy1: { dividend: sized(2), divisor: sized(), quotient: 'divisible', visibleType: 'frac' },
      diy2: { divisor: sized(), quotient: sized() },
      onetick: { dividend: sized(), divisor: 1 },
      guessfisrtquotient: { dividend: { digits: 1 }, divisor: { digits: 1, first1: false } },
    },
  }
}

/** It doesn't fit on one line. */
const isLong = ({ calc, plmin }: SettopicRecord) => calc === '加减算' && countOf(plmin) > 10

const isRepeat = ({ calc, multi }: SettopicRecord) => calc === '乘算' && multi.mode === 'repeat'

const length = { after: '位数', kind: 'number', min: 1, max: 10 } as const

/** How many decimals a number has: a child steps through them behind its length, a teacher finds them on a line of their own. */
function decimals(teacher: boolean) {
  return (at: Path<SettopicRecord>, number = ''): Field<SettopicRecord> =>
    teacher ? { at, row: `${number}小数`, kind: 'choice', options: places } : { at, label: '小数点', kind: 'cycle', options: places }
}

function products(teacher: boolean): Fields<SettopicRecord> {
  const point = decimals(teacher)
  const type = (name: MultiCfg['mode']) => ({ multi }: SettopicRecord) => multi.mode === name
  return [
    { at: 'multi.mode', row: '类型', apart: teacher, kind: 'choice', options: listed(['diy', '自助乘算'], ['onetick', '一口清'], ['repeat', '多笔乘数']) },
    { when: type('diy'), fields: [
      { at: 'multi.diy.multiplicand.digits', row: '乘数1', apart: true, ...length },
      point('multi.diy.multiplicand.frac', '乘数1'),
      { at: 'multi.diy.multiplier.digits', row: '乘数2', ...length },
      point('multi.diy.multiplier.frac', '乘数2'),
      { at: 'multi.diy.isMultiSwitch', row: '交替互换', kind: 'cycle', options: yesNo },
    ] },
    // The long factor and the digits that it is multiplied by stand in the order of the question; each side keeps its own.
    { when: type('onetick'), fields: [
      { when: ({ multi }) => multi.onetick.mode === 'multiplicand', fields: [
        { at: 'multi.onetick.multiplicand.digits', row: '乘数1', apart: true, ...length },
        point('multi.onetick.multiplicand.frac', '乘数1'),
        { at: 'multi.onetick.multiplier.value', row: '乘数2', kind: 'digits' },
      ] },
      { when: ({ multi }) => multi.onetick.mode === 'multiplier', fields: [
        { at: 'multi.onetick.multiplicand.value', row: '乘数2', apart: true, kind: 'digits' },
        { at: 'multi.onetick.multiplier.digits', row: '乘数1', ...length },
        point('multi.onetick.multiplier.frac', '乘数1'),
      ] },
      { at: 'multi.onetick.mode', row: '', label: '乘数1和乘数2转换', kind: 'cycle', button: true, options: named('multiplicand', 'multiplier') },
    ] },
    { when: type('repeat'), fields: [
      { at: 'multi.repeat.mindigits', row: teacher ? '最小' : '最小位数', apart: true, ...length },
      { at: 'multi.repeat.maxdigits', row: teacher ? '最大' : '最大位数', ...length, min: ({ multi }) => multi.repeat.mindigits },
      { at: 'multi.repeat.strokes', row: '笔数', after: '笔', kind: 'number', min: 3, max: 10 },
      point('multi.repeat.frac'),
    ] },
  ]
}

function quotients(teacher: boolean): Fields<SettopicRecord> {
  const point = decimals(teacher)
  const type = (name: DivisCfg['mode']) => ({ divis }: SettopicRecord) => divis.mode === name
  return [
    { at: 'divis.mode', row: '类型', apart: teacher, kind: 'choice', options: listed(['diy1', '综合题型1'], ['diy2', '综合题型2'], ['onetick', '一口清'], ['guessfisrtquotient', '估首商']) },
    { when: type('diy1'), fields: [
      { at: 'divis.diy1.dividend.digits', row: '被除数', apart: true, ...length },
      point('divis.diy1.dividend.frac', '被除数'),
      { at: 'divis.diy1.divisor.digits', row: '除数', ...length },
      point('divis.diy1.divisor.frac', '除数'),
      { at: 'divis.diy1.quotient', row: '商', kind: 'choice', options: listed(['divisible', '除得尽'], ['indivisible', '除不尽']) },
      { at: 'divis.diy1.visibleType', label: '显示', kind: 'cycle', options: listed(['frac', '小数'], ['rem', '余数']), when: ({ divis }) => teacher && divis.diy1.quotient === 'indivisible' },
    ] },
    { when: type('diy2'), fields: [
      { at: 'divis.diy2.divisor.digits', row: '除数', apart: true, ...length },
      point('divis.diy2.divisor.frac', '除数'),
      { at: 'divis.diy2.quotient.digits', row: '商', ...length },
      point('divis.diy2.quotient.frac', '商'),
    ] },
    { when: type('onetick'), fields: [
      { at: 'divis.onetick.dividend.digits', row: '被除数', apart: true, ...length },
      point('divis.onetick.dividend.frac', '被除数'),
      { at: 'divis.onetick.divisor', row: '除数', kind: 'digits' },
    ] },
    { when: type('guessfisrtquotient'), fields: [
      { at: 'divis.guessfisrtquotient.dividend.digits', row: '被除数', apart: true, ...length },
      { at: 'divis.guessfisrtquotient.divisor.digits', row: '除数', ...length },
      teacher
        ? { at: 'divis.guessfisrtquotient.divisor.first1', row: '除数1开头', kind: 'choice', options: listed([true, '是'], [false, '否']) }
        : { at: 'divis.guessfisrtquotient.divisor.first1', label: '除数是1开头', kind: 'switch' },
    ] },
  ]
}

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
    // Only numbers with as many decimals go into each other; the one that was just chosen stays.
    const { dividend, divisor, quotient } = divis.diy1
    if (quotient === 'divisible' && changed === 'divis.diy1.dividend.frac')
      divisor.frac = dividend.frac
    else if (quotient === 'divisible')
      dividend.frac = divisor.frac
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

function refusal({ calc, plmin, divis: { diy1: { dividend, divisor, quotient } } }: SettopicRecord) {
  if (calc === '加减算')
    return refusalOf(plmin)
  if (calc === '除算' && quotient === 'divisible') {
    if (dividend.frac !== divisor.frac)
      return '商除得尽必须让除算小数位数必须等于被除算小数位数'
    if (dividend.digits < divisor.digits)
      return '除数大于被除数，不能生成出得尽的数'
  }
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
