import type { Generators } from './body'
import { formulasOrder } from '@/utils/formulas/formulasConfig2'
import { formulaQuestions } from '@/utils/questions/exerciseFormulas'
import { lengthsOf } from '@/utils/questions/plmin'
import { pick } from '@/utils/random'
import { list, refuse, text } from '../check'
import { checkRows, choice, isOn, quantity, whole } from './body'

/** The kinds of formulas that each list of the request chooses from, additions and subtractions. */
const families = {
  full_break_five: ['t5', 'b5'],
  advance_retreat: ['t10', 'b10'],
  combination: ['t69', 'b69'],
} as const

const carries: Record<string, string> = { '40_50': 't4050', '50_40': 'b4050', '90_100': 't90100', '100_90': 'b90100' }

/** The three lessons of the direct moves: lower beads, the upper bead, both together. */
const lesson = (label: string) => ({ '0-4': 0, '1-5': 1 })[label] ?? 2

/** The names of the chosen formulas in a teaching order, whose schools call them differently. */
function chosen(body: Record<string, unknown>, order: number): string[] {
  const labels = (name: string) => list(body[name] ?? [], label => text(label, '请选择口诀子项', 10), '请选择口诀子项', 50)
  const rules = formulasOrder[order]!.flatMap(({ formulas }) => formulas)
  const ofKind = (kind: string) => rules.filter(({ cfg }) => cfg?.formulasType === kind)
  return [
    ...labels('straight').map(label => rules.filter(({ cfg }) => !cfg)[lesson(label)]!),
    ...Object.entries(families).flatMap(([name, [plus, minus]]) => labels(name).flatMap(label =>
      ofKind(label.startsWith('-') ? minus : plus).filter(({ inputF }) => inputF.some(({ p, n }) => [...p, ...n].includes(Number(label)))))),
    ...labels('twice_digit').flatMap(label => ofKind(carries[label] ?? '')),
  ].map(({ name }) => name)
}

function algorithm(body: Record<string, unknown>) {
  const count = quantity(body)
  const order = whole(body.order ?? 0, '口诀顺序', 0, formulasOrder.length - 1)
  const names = chosen(body, order)
  if (!names.length)
    refuse('请选择口诀子项')
  const uniform = choice(body.type, 2) === 1
  const lengths = uniform ? [] : lengthsOf(list(body.several, rows => whole(rows, '笔数', 0, 100), '请设置笔数', 6))
  const digits = uniform ? whole(body.few_wei, '位数', 1, 10) : 0
  const strokes = uniform ? whole(body.few_bi, '笔数', 1, 50) : 0
  checkRows(uniform ? strokes : lengths.length, count)
  const sameNum = uniform && digits > 1 && isOn(body.basic_advanced) ? 1 : 0
  const param2 = uniform ? undefined : lengths

  // 同题对比: every chain comes twice in a row, so that the second run can be compared with the first.
  const times = isOn(body.contrast) ? 2 : 1
  const made = formulaQuestions(order, () => pick(names), { digits, strokes, param2, sameNum }, Math.ceil(count / times))
  return made.flatMap(({ q }) => Array.from({ length: times }, () => ({ list: q }))).slice(0, count)
}

export const formulas = { formulasApi: algorithm } satisfies Partial<Generators>
