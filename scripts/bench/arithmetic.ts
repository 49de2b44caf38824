/**
 * Measures how long it takes to generate 100 arithmetic questions. The limit is 50 ms, so that the questions are ready
 * before the child's finger leaves the start button.
 */
import type { TaskTimes } from './processorTime'
import type { DivisCfg, MultiCfg } from '@/config/dataConfig/generatorSettings'
import { genBasicQa } from '@/utils/questions/basic'
import { genDbzQa } from '@/utils/questions/dbz'
import { divis } from '@/utils/questions/divis'
import { genDsjjQa } from '@/utils/questions/dsjj'
import { multi } from '@/utils/questions/multi'
import { genQGroup } from '@/utils/questions/qgroup'
import { measureProcessorTimes, repeatHundredTimes } from './processorTime'

const operand = (digits: number, frac = '0') => ({ digits, frac })
const multiplications: Record<string, MultiCfg> = {
  自助乘算: { mode: 'diy', diy: { multiplicand: operand(5, '2'), multiplier: operand(5, '2') } },
  乘算一口清: { mode: 'onetick', onetick: { mode: 'multiplicand', multiplicand: operand(8), multiplier: { ...operand(1), value: 23456789 } } },
  多笔乘数: { mode: 'repeat', repeat: { mindigits: 1, maxdigits: 10, strokes: 10, frac: '0' } },
}
const divisions: Record<string, DivisCfg> = {
  除得尽: { mode: 'diy1', diy1: { dividend: operand(10), divisor: operand(5), quotient: 'divisible' } },
  除不尽: { mode: 'diy1', diy1: { dividend: operand(10, '2'), divisor: operand(5, '2'), quotient: 'indivisible', visibleType: 'rem' } },
  除数与商: { mode: 'diy2', diy2: { divisor: operand(5), quotient: operand(5) } },
  估首商: { mode: 'guessfisrtquotient', guessfisrtquotient: { dividend: { digits: 10 }, divisor: { digits: 5, first1: true } } },
  能手除算: { mode: 'nengshou', nengshou: { dividend: operand(6, '****'), divisor: operand(4, '2') } },
}

function createLevelGenerator(standard: string, spacial: string[]) {
  return () =>
    genQGroup({ standard, mode: '级别专项', level: 1, spacial }, 100)
}

const generators: Record<string, () => unknown> = {
  ...Object.fromEntries(Object.entries(multiplications).map(([name, cfg]) => [name, repeatHundredTimes(() => multi(cfg))])),
  ...Object.fromEntries(Object.entries(divisions).map(([name, cfg]) => [name, repeatHundredTimes(() => divis(cfg))])),
  '看数写数': () => genBasicQa({ min: 1, max: 12 }, 100),
  '打百子': repeatHundredTimes(() => genDbzQa({ plminus: 'plus', plus: { basics: 0, start: 1, end: 100 }, nType: 'xqho' })),
  '定数加减': repeatHundredTimes(() => genDsjjQa({ plminus: 'plus', plus: { destiny: 25, count: 100, startNumber: 0 } })),
  '级别专项 2020 · 1级': createLevelGenerator('珠心算等级鉴定(2020)', ['plus', 'plmin', 'multi', 'divis']),
  '能手专项 · 1级': createLevelGenerator('新少儿能手鉴定', ['plus', 'plmin', 'multi', 'divis']),
}

export const measureArithmeticGenerationTimes = (): TaskTimes[] => measureProcessorTimes(generators, 50)
