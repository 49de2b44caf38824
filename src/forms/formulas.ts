/**
 * Homework form of 口诀出题: addition and subtraction that practises one group of formulas (口诀). The device generates the
 * questions.
 */
import type { MultiModeForm } from './formTypes'
import type { FormulasParams } from '@/config/dataConfig/generatorSettings'
import { sum } from 'es-toolkit'
import { convertDigitCountsToList } from '@/utils/questions/digitCounts'
import { allGroupsName, genFormulas, getErrorIfFormulaHasNoQuestions, getFormulas, initFormulasParams } from '@/utils/questions/formulaQuestions'
import { createFormulaOperandCountFields } from './addSubtractFields'
import { deviceQuestionModes, noOperandsMessage } from './modesAndMessages'
import { createOptions, createOptionsFromLabels } from './options'

/**
 * Groups without the option 多档同数, which repeats one digit on all rods, such as 444. Their formulas use two rods or
 * belong to several groups.
 */
const groupsWithoutRepeatedDigits = ['40进50', '50退40', '90进100', '100退90', allGroupsName]
const canRepeatDigit = ({ mode, params1, formulasGroup }: FormulasParams) => mode === 'param1' && params1.digits > 1 && !groupsWithoutRepeatedDigits.includes(formulasGroup)

const getParams = (record: FormulasParams) => ({ ...record, sameNum: canRepeatDigit(record) ? record.sameNum : 0 })

export function formulas(): MultiModeForm<FormulasParams> {
  return {
    mode: 'formulas',
    title: '口诀出题',
    createRecord: () => ({ ...initFormulasParams(), params1: { digits: 1, strokes: 1 } }),
    fields: [
      { path: 'formulasGroup', label: '口诀分类', kind: 'cycle', options: ({ order }) => createOptionsFromLabels(...getFormulas(order).map(({ name }) => name)), picked: true },
      { path: 'formulasSelected', row: '口诀子类', kind: 'several', options: ({ order, formulasGroup }) => createOptionsFromLabels(...getFormulas(order).find(({ name }) => name === formulasGroup)?.children ?? []) },
      { path: 'mode', row: '参数', kind: 'choice', options: createOptions(['param1', '参数1'], ['param2', '参数2']) },
      { when: ({ mode }) => mode === 'param1', fields: [
        { path: 'params1.digits', row: '', after: '位', kind: 'number', min: 1, max: 10 },
        { path: 'params1.strokes', after: '笔', kind: 'number', min: 1, max: 50 },
        { path: 'sameNum', after: '多档同数', kind: 'cycle', options: createOptions([0, '否'], [1, '是']), when: canRepeatDigit },
      ] },
      { when: ({ mode }) => mode === 'param2', fields: createFormulaOperandCountFields('params2') },
    ],
    adjustChoices: (record, changed, previousValue) => {
      if (changed === 'formulasGroup' && record.formulasGroup !== previousValue)
        record.formulasSelected = []
    },
    questions: ({ mode, params1, params2 }) => ({ kind: 'chain', modes: deviceQuestionModes, written: [], layouts: [], strokes: mode === 'param1' ? params1.strokes : sum(convertDigitCountsToList(params2)), twins: true }),
    findError: (record) => {
      if (!record.formulasSelected.length)
        return '请选择口诀子项'
      if (record.mode === 'param2' && !sum(convertDigitCountsToList(record.params2)))
        return noOperandsMessage
      return getErrorIfFormulaHasNoQuestions(record.formulasSelected, name => genFormulas({ ...getParams(record), formulasSelected: [name] }, 1))
    },
    params: getParams,
  }
}
