import type { QuestionGenerators, RequestBody } from './requestFields'
import type { OperandSettings, SelectedFormula } from '@/utils/questions/formulaOperands'
import { invert } from 'es-toolkit'
import { serviceNamesOfCarries, serviceNamesOfDirectMoves } from '@/config/service'
import { getDigitCountOfEachOperand } from '@/utils/questions/digitCounts'
import { createFormulaOperandsGenerator } from '@/utils/questions/formulaOperands'
import { teachingOrderCount } from '@/utils/questions/selectableFormulas'
import { rejectRequest, validateList, validateText } from '../validation'
import { isSwitchedOn, readOptionCode, readWholeNumber, rejectInvalidOperandCount } from './requestFields'

const labelsOfCarries = invert(serviceNamesOfCarries)
const labelsOfDirectMoves = invert(serviceNamesOfDirectMoves)
const noFormulaMessage = '请选择口诀子项'

/** Reads one list of formula names, such as "3" or "-3". The list can be missing. */
function readFormulaNames(value: unknown): string[] {
  return validateList(value ?? [], name => validateText(name, noFormulaMessage, 10), noFormulaMessage, 50)
}

/** In the request, additions have no plus sign. */
const addPlusSign = (name: string) => name.startsWith('-') ? name : `+${name}`

function findDirectMove(name: string): SelectedFormula {
  return { parentLabel: '09b', label: labelsOfDirectMoves[name] ?? addPlusSign(name) }
}

/** Returns a formula of the group 5, 10 or 69. Its additions have the parent label "5p", its subtractions "5m". */
function findBasicFormula(group: 5 | 10 | 69, name: string): SelectedFormula {
  const operation = name.startsWith('-') ? 'm' : 'p'
  return { parentLabel: `${group}${operation}`, label: addPlusSign(name) }
}

function findCarryFormula(name: string): SelectedFormula {
  const label = labelsOfCarries[name] ?? ''
  return { parentLabel: label, label }
}

/** Reads the formulas (口诀) that the user selected. Throws an error if there are none. */
function readSelectedFormulas(body: RequestBody): SelectedFormula[] {
  const selectedFormulas = [
    ...readFormulaNames(body.straight).map(findDirectMove),
    ...readFormulaNames(body.full_break_five).map(name => findBasicFormula(5, name)),
    ...readFormulaNames(body.advance_retreat).map(name => findBasicFormula(10, name)),
    ...readFormulaNames(body.combination).map(name => findBasicFormula(69, name)),
    ...readFormulaNames(body.twice_digit).map(findCarryFormula),
  ]
  return selectedFormulas.length ? selectedFormulas : rejectRequest(noFormulaMessage)
}

function readOperandSettings(body: RequestBody, questionCount: number): OperandSettings {
  const isAdvanced = isSwitchedOn(body.basic_advanced)
  const haveEqualDigitCounts = readOptionCode(body.type, 2) === 1
  if (haveEqualDigitCounts) {
    const digits = readWholeNumber(body.few_wei, '位数', 1, 10)
    const strokes = readWholeNumber(body.few_bi, '笔数', 1, 50)
    rejectInvalidOperandCount(strokes, questionCount)
    return { digits, strokes, hasEqualDigits: isAdvanced && digits > 1 }
  }
  // The numbers of operands with 1, 2, 3 … digits.
  const operandCounts = validateList(body.several, count => readWholeNumber(count, '笔数', 0, 100), '请设置笔数', 6)
  const lengths = getDigitCountOfEachOperand(operandCounts)
  rejectInvalidOperandCount(lengths.length, questionCount)
  return { lengths, sortOrder: readOptionCode(body.sort, 5), usesOtherFormulas: isAdvanced }
}

function generateFormulaQuestions(body: RequestBody, questionCount: number): { list: string[] }[] {
  const teachingOrder = readWholeNumber(body.order ?? 0, '口诀顺序', 0, teachingOrderCount - 1)
  const selectedFormulas = readSelectedFormulas(body)
  const operandSettings = readOperandSettings(body, questionCount)
  const generateOperands = createFormulaOperandsGenerator(teachingOrder, selectedFormulas, operandSettings)

  // 同题对比: each question is asked twice in a row, so that the child can compare the two attempts.
  const isAskedTwice = isSwitchedOn(body.contrast)
  const neededCount = isAskedTwice ? Math.ceil(questionCount / 2) : questionCount
  // Generate a question for every selected formula, even if fewer questions are needed. So a formula that allows no
  // question always causes an error, not only when it is chosen by chance.
  const generatedCount = Math.max(neededCount, selectedFormulas.length)
  const operandLists = Array.from({ length: generatedCount }, () => generateOperands().map(String))
  const questions = operandLists.flatMap(list => isAskedTwice ? [{ list }, { list }] : [{ list }])
  return questions.slice(0, questionCount)
}

export const formulaQuestionGenerators = { formulasApi: generateFormulaQuestions } satisfies Partial<QuestionGenerators>
