/** Examples that nobody has to think up: one that practises a formula, or one from a grading level. */
import { inLine } from '../drill/operands'
import { attempt } from '../questions/attempt'
import { genFormulas, getFormulas, initFormulasParams } from '../questions/exerciseFormulas'
import { kindsAt, levelsFrom } from '../questions/levels'
import { levelQuestions } from '../questions/qgroup'

/** The groups of formulas, each with the shortest chain that shows it. */
export const formulaExamples = [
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

export function formulaExample({ name, ...params1 }: typeof formulaExamples[number]) {
  const own = initFormulasParams()
  // The groups have these names in the first two teaching orders.
  const order = Math.min(own.order!, 1)
  const formulasSelected = getFormulas(order).find(group => group.name === name)!.children
  const [question] = attempt(() => genFormulas({ ...own, order, formulasGroup: name, formulasSelected, params1 }, 1), ([made]) => made!.a !== '0')
  return inLine(question!.q)
}

export const exampleLevels = levelsFrom(10)

/** What a level asks. */
export const kindsOf = (level: number) => kindsAt(level, { multi: 6, divis: 6 })

export function levelExample(level: number, kind: string) {
  const [question] = levelQuestions({ standard: '珠心算等级鉴定(2020)', mode: '级别专项', level, spacial: [kind] })
  if (!question)
    throw new Error('没有符合要求的题目，请调整选项')
  return inLine(question.q)
}
