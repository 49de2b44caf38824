import type { QuestionGenerators, RequestBody } from './requestFields'
import type { OperandSettings, SelectedFormula } from '@/utils/questions/formulaOperands'
import { invert } from 'es-toolkit'
import { serviceNamesOfCarries, serviceNamesOfDirectMoves } from '@/config/service'
import { getDigitCountOfEachOperand } from '@/utils/questions/digitCounts'
import { createFormulaOperandsGenerator } from '@/utils/questions/formulaOperands'
import { teachingOrderCount } from '@/utils/questions/selectableFormulas'
import { rejectRequest, validateList, validateText } from '../validation'
import { isSwitchedOn, readOptionCode, readWholeNumber, rejectInvalidOperandCount } from './requestFields'

/** Formula group of each request field. The group's label also has "p" for additions or "m" for subtractions: "5p". */
const groupNumbers = { full_break_five: 5, advance_retreat: 10, combination: 69 }
const carryLabels = invert(serviceNamesOfCarries)
const directMoveLabels = invert(serviceNamesOfDirectMoves)

/** Reads the formulas (口诀) that the user selected. */
function readSelectedFormulas(body: RequestBody): SelectedFormula[] {
  const readLabels = (field: string) => validateList(body[field] ?? [], label => validateText(label, '请选择口诀子项', 10), '请选择口诀子项', 50)
  // In the request, additions have no plus sign.
  const addPlusSign = (label: string) => label.startsWith('-') ? label : `+${label}`
  const selectedFormulas = [
    ...readLabels('straight').map(label => ({ parentLabel: '09b', label: directMoveLabels[label] ?? addPlusSign(label) })),
    ...Object.entries(groupNumbers).flatMap(([field, groupNumber]) => readLabels(field).map(label => ({
      parentLabel: `${groupNumber}${label.startsWith('-') ? 'm' : 'p'}`,
      label: addPlusSign(label),
    }))),
    ...readLabels('twice_digit').map(label => ({ parentLabel: carryLabels[label] ?? '', label: carryLabels[label] ?? '' })),
  ]
  return selectedFormulas.length ? selectedFormulas : rejectRequest('请选择口诀子项')
}

function readOperandSettings(body: RequestBody, questionCount: number): OperandSettings {
  const isAdvanced = isSwitchedOn(body.basic_advanced)
  if (readOptionCode(body.type, 2) === 1) {
    const [digits, strokes] = [readWholeNumber(body.few_wei, '位数', 1, 10), readWholeNumber(body.few_bi, '笔数', 1, 50)]
    rejectInvalidOperandCount(strokes, questionCount)
    return { digits, strokes, hasEqualDigits: isAdvanced && digits > 1 }
  }
  const digitCounts = getDigitCountOfEachOperand(validateList(body.several, operandCount => readWholeNumber(operandCount, '笔数', 0, 100), '请设置笔数', 6))
  rejectInvalidOperandCount(digitCounts.length, questionCount)
  return { lengths: digitCounts, sortOrder: readOptionCode(body.sort, 5), usesOtherFormulas: isAdvanced }
}

function generateFormulaQuestions(body: RequestBody, questionCount: number) {
  const teachingOrder = readWholeNumber(body.order ?? 0, '口诀顺序', 0, teachingOrderCount - 1)
  const selectedFormulas = readSelectedFormulas(body)
  const getNextOperands = createFormulaOperandsGenerator(teachingOrder, selectedFormulas, readOperandSettings(body, questionCount))
  // 同题对比: each question is asked twice in a row, so that the child can compare the two attempts.
  const repetitions = isSwitchedOn(body.contrast) ? 2 : 1
  // Generate a question for every selected formula, even if fewer questions are needed. So a formula that allows no
  // question always causes an error, not only when it is chosen by chance.
  return Array.from({ length: Math.max(Math.ceil(questionCount / repetitions), selectedFormulas.length) }, () => getNextOperands().map(String))
    .flatMap(operands => Array.from({ length: repetitions }, () => ({ list: operands })))
    .slice(0, questionCount)
}

export const formulaQuestionGenerators = { formulasApi: generateFormulaQuestions } satisfies Partial<QuestionGenerators>
