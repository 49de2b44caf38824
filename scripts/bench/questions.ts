/**
 * Measures how long it takes to generate a drill of 100 questions, mostly add-subtract questions such as 12+5-3. The
 * limit is 50 ms, so that the questions are ready before the child's finger leaves the start button.
 */
import type { TaskTimes } from './processorTime'
import type { PlminCfg, SettopicParams } from '@/config/dataConfig/generatorSettings'
import type { CalcCfg } from '@/config/exercise'
import { plminCalc } from '@/forms'
import { getExerciseQa } from '@/utils/questions/exercise'
import { initFormulasParams } from '@/utils/questions/formulaQuestions'
import { measureProcessorTimes } from './processorTime'

type Drill = Pick<CalcCfg, 'exerciseMode'> & { options: object, params?: object }

const { plmin: defaultAddSubtractSettings } = plminCalc().createRecord()

function createAddSubtractDrill(calc: SettopicParams['calc'], mode: PlminCfg['mode'], digits: PlminCfg['digits'], otherSettings: Partial<PlminCfg> = {}): Drill {
  return { exerciseMode: 'settopic', options: {}, params: { calc, plmin: { ...defaultAddSubtractSettings, mode, digits, ...otherSettings } } }
}
function createFormulaDrill(formulasGroup: string, formulasSelected: string[]): Drill {
  return { exerciseMode: 'formulas', options: {}, params: { ...initFormulasParams(), order: 0, formulasGroup, formulasSelected, params1: { digits: 2, strokes: 10 } } }
}
function createLevelDrill(standard: string, spacial: string[]): Drill {
  return { exerciseMode: 'leveldrill', options: {}, params: { standard, mode: '级别专项', level: 1, spacial } }
}

const drills: Record<string, Drill> = {
  '加减算 连加': createAddSubtractDrill('加减算', 'plus', { digit4: 20 }),
  '加减算 加减': createAddSubtractDrill('加减算', 'plmin', { digit1: 3, digit2: 4, digit3: 3 }),
  '加减算 加减 15笔': createAddSubtractDrill('加减算', 'plmin', { digit4: 15 }),
  '加减算 综合 60笔': createAddSubtractDrill('加减算', 'com', { digit8: 60 }),
  '加减算 连减': createAddSubtractDrill('加减算', 'minus', { digit3: 10 }, { fdigits: 6 }),
  '加减算2 加减': createAddSubtractDrill('加减算2', 'plmin', { digit2: 5, digit3: 5 }),
  '一脑双算': { exerciseMode: 'twins', options: { min: 1, max: 3, strokes: 10, mode: '0' } },
  '一脑双算 小数': { exerciseMode: 'twins', options: { min: 1, max: 3, strokes: 10, mode: '2' } },
  '口诀出题 5的组合': createFormulaDrill('5的组合', ['+4=+5-1', '+1=+5-4']),
  '口诀出题 6~9的分解': createFormulaDrill('6~9的分解', ['-6=-10+5-1']),
  '口诀出题 综合口诀': createFormulaDrill('综合口诀', ['直加直减', '10的组合', '100退90']),
  '级别专项 加减': createLevelDrill('珠心算等级鉴定(2020)', ['plmin']),
  '能手专项 加减': createLevelDrill('新少儿能手鉴定', ['plmin']),
}

export function measureDrillGenerationTimes(): TaskTimes[] {
  const sets = Object.entries(drills).map(([name, drill]) =>
    [name, () => getExerciseQa({ ...drill, calcType: 'watchheartcal', gameType: 'practice', numberOfQuestion: 100 } as CalcCfg)])
  return measureProcessorTimes(Object.fromEntries(sets), 20)
}
