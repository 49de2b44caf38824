/** Generates example calculations for the demonstration abacus, by formula (口诀) or by grading level. */
import { joinOperands } from '../drill/operands'
import { genFormulas, getFormulas, initFormulasParams } from '../questions/formulaQuestions'
import { getQuestionTypesOfLevel, listLevelsFromEasiest } from '../questions/gradingLevels'
import { generateUntilAccepted } from '../questions/limitedAttempts'
import { generateLevelQuestions } from '../questions/qgroup'

/** The formula groups, each with the size of its shortest examples: `strokes` operands of `digits` digits. */
export const formulaExampleOptions = [
  { name: '直加直减', digits: 1, strokes: 3 },
  { name: '5的组合', digits: 1, strokes: 3 },
  { name: '5的分解', digits: 1, strokes: 3 },
  { name: '10的组合', digits: 1, strokes: 3 },
  { name: '10的分解', digits: 2, strokes: 2 },
  { name: '6~9的组合', digits: 1, strokes: 3 },
  { name: '6~9的分解', digits: 2, strokes: 2 },
  { name: '40进50', digits: 2, strokes: 2 },
  { name: '50退40', digits: 2, strokes: 3 },
  { name: '90进100', digits: 2, strokes: 2 },
  { name: '100退90', digits: 3, strokes: 2 },
]

export function generateFormulaExample({ name, ...params1 }: typeof formulaExampleOptions[number]): string {
  const userParams = initFormulasParams()
  // Only the teaching orders 0 and 1 have groups with all the names in `formulaExampleOptions`.
  const order = Math.min(userParams.order!, 1)
  const formulasSelected = getFormulas(order).find(group => group.name === name)!.children
  const [question] = generateUntilAccepted(() => genFormulas({ ...userParams, order, formulasGroup: name, formulasSelected, params1 }, 1), ([generated]) => generated!.a !== '0')
  return joinOperands(question!.q)
}

/** The levels from 10 (easiest) to 1 (hardest). */
export const exampleLevels = listLevelsFromEasiest(10)

export const getExampleQuestionTypes = (level: number): { value: string, label: string }[] => getQuestionTypesOfLevel(level, { easiestMultiplicationLevel: 6, easiestDivisionLevel: 6 })

export function generateLevelExample(level: number, questionType: string): string {
  const [question] = generateLevelQuestions({ standard: '珠心算等级鉴定(2020)', mode: '级别专项', level, spacial: [questionType] })
  if (!question)
    throw new Error('没有符合要求的题目，请调整选项')
  return joinOperands(question.q)
}
