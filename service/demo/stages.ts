/** The stages of the demonstration, from reading beads to division. Their questions are made at every start. */
import type { Stage } from '../state'
import type { CalcCfg } from '@/config/exercise'
import type { TrainingMode } from '@/config/trainingModes'
import type { OpenForm } from '@/forms/form'
import type { SettopicRecord } from '@/forms/settopic/record'
import { serviceModes } from '@/config/trainingModes'
import { multiDivisCalc, plminCalc } from '@/forms'
import { configure } from '@/forms/configure'
import { fixedCfg, hundredCfg, skillCfg } from './drills'

const questions = 5

/** As a child sets it up. */
function free(form: OpenForm<SettopicRecord>, mode: TrainingMode, changes: Partial<SettopicRecord>) {
  return configure(form, { ...form.initial(), ...changes }, { ...serviceModes(), mode, numberOfQuestion: questions }, 'practice')
}

/** Chains of `strokes` operands with `digits` digits. */
function chains(mode: TrainingMode, signs: 'plus' | 'plmin', digits: number, strokes: number) {
  const form = plminCalc()
  return free(form, mode, { plmin: { ...form.initial().plmin, mode: signs, digits: { [`digit${digits}`]: strokes } } })
}

const whole = (digits: number) => ({ digits, frac: '0' })
function products(first: number, second: number) {
  const form = multiDivisCalc()
  return free(form, '看心算', { multi: { ...form.initial().multi, diy: { multiplicand: whole(first), multiplier: whole(second) } } })
}
function quotients(dividend: number, divisor: number) {
  const form = multiDivisCalc()
  return free(form, '看心算', { calc: '除算', divis: { ...form.initial().divis, diy1: { dividend: whole(dividend), divisor: whole(divisor), quotient: 'divisible' } } })
}

const plan: [title: string, subs: [title: string, ...drills: CalcCfg[]][]][] = [
  ['认识算珠', [
    ['看珠写数', skillCfg('kanzhuxieshu', questions)],
    ['看数写数', skillCfg('timer', questions)],
    ['听数写数', skillCfg('tingshuxieshu', questions)],
    ['听数画珠', skillCfg('tingshubozhu', questions)],
  ]],
  ['一位加法', [
    ['三笔连加', chains('看心算', 'plus', 1, 3)],
    ['五笔连加', chains('看心算', 'plus', 1, 5)],
    ['边看边算', chains('看珠算', 'plus', 1, 5)],
    ['听算', chains('听心算', 'plus', 1, 3)],
    ['闪电', chains('闪电算', 'plus', 1, 3)],
  ]],
  ['百子与定数', [
    ['加到十', hundredCfg(10, 'kd')],
    ['加到二十', hundredCfg(20, 'kd')],
    ['每次加七', fixedCfg(7, 10, 'kd')],
    ['听打百子', hundredCfg(20, 'td'), fixedCfg(12, 5, 'td')],
  ]],
  ['一位加减', [
    ['四笔加减', chains('看心算', 'plmin', 1, 4)],
    ['六笔加减', chains('看心算', 'plmin', 1, 6)],
    ['听算加减', chains('听心算', 'plmin', 1, 4)],
    ['闪电加减', chains('闪电算', 'plmin', 1, 4)],
  ]],
  ['两位加减', [
    ['三笔加减', chains('看心算', 'plmin', 2, 3)],
    ['五笔加减', chains('看心算', 'plmin', 2, 5)],
    ['听与看', chains('听心算', 'plmin', 2, 3), chains('看珠算', 'plmin', 2, 4)],
    ['闪电两位', chains('闪电算', 'plmin', 2, 4)],
  ]],
  ['乘法', [
    ['一位乘一位', products(1, 1)],
    ['两位乘一位', products(2, 1)],
    ['三位乘一位', products(3, 1)],
    ['两位乘两位', products(2, 2)],
  ]],
  ['除法', [
    ['两位除一位', quotients(2, 1)],
    ['三位除一位', quotients(3, 1)],
    ['四位除两位', quotients(4, 2)],
  ]],
]

const taskMode = ({ exerciseMode }: CalcCfg) => exerciseMode === 'settopic' ? 'zzct' : exerciseMode

export function stagePlan(newId: () => number): Stage[] {
  return plan.map(([title, subs]) => {
    const id = newId()
    return {
      id,
      title,
      subThrough: subs.map(([title, ...drills]) => ({ id: newId(), through_id: id, title, taskitem: drills.map(data => ({ mode: taskMode(data), data })) })),
    }
  })
}
