import type { Body, Generators } from './body'
import type { ChainNumbers, Tick } from '@/utils/questions/ticked'
import { invert } from 'es-toolkit'
import { carryNames, lessonNames } from '@/config/service'
import { lengthsOf } from '@/utils/questions/counts'
import { orderCount } from '@/utils/questions/formulaGroups'
import { tickedChains } from '@/utils/questions/ticked'
import { list, refuse, text } from '../check'
import { checkRows, choice, isOn, whole } from './body'

/** Formula group of each request field. The group's label also has "p" for additions or "m" for subtractions: "5p". */
const groupNumbers = { full_break_five: 5, advance_retreat: 10, combination: 69 }
const carryLabels = invert(carryNames)
const directMoveLabels = invert(lessonNames)

/** Reads the formulas (口诀) that the user selected. */
function readSelectedFormulas(body: Body): Tick[] {
  const readLabels = (field: string) => list(body[field] ?? [], label => text(label, '请选择口诀子项', 10), '请选择口诀子项', 50)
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
  return selectedFormulas.length ? selectedFormulas : refuse('请选择口诀子项')
}

function readOperandSettings(body: Body, questionCount: number): ChainNumbers {
  const isAdvanced = isOn(body.basic_advanced)
  if (choice(body.type, 2) === 1) {
    const [digits, strokes] = [whole(body.few_wei, '位数', 1, 10), whole(body.few_bi, '笔数', 1, 50)]
    checkRows(strokes, questionCount)
    return { digits, strokes, same: isAdvanced && digits > 1 }
  }
  const lengths = lengthsOf(list(body.several, operandCount => whole(operandCount, '笔数', 0, 100), '请设置笔数', 6))
  checkRows(lengths.length, questionCount)
  return { lengths, sort: choice(body.sort, 5), advanced: isAdvanced }
}

function generateFormulaChains(body: Body, questionCount: number) {
  const order = whole(body.order ?? 0, '口诀顺序', 0, orderCount - 1)
  const selectedFormulas = readSelectedFormulas(body)
  const getNextChain = tickedChains(order, selectedFormulas, readOperandSettings(body, questionCount))
  // 同题对比: each chain is asked twice in a row, so that the child can compare the two attempts.
  const repetitions = isOn(body.contrast) ? 2 : 1
  // Generate a chain for every selected formula, even if fewer questions are needed. So a formula that allows no
  // question always causes an error, not only when it is chosen by chance.
  return Array.from({ length: Math.max(Math.ceil(questionCount / repetitions), selectedFormulas.length) }, () => getNextChain().map(String))
    .flatMap(operands => Array.from({ length: repetitions }, () => ({ list: operands })))
    .slice(0, questionCount)
}

export const formulas = { formulasApi: generateFormulaChains } satisfies Partial<Generators>
