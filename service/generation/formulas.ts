import type { Body, Generators } from './body'
import type { ChainNumbers, Tick } from '@/utils/questions/ticked'
import { invert } from 'es-toolkit'
import { carryNames, lessonNames } from '@/config/service'
import { lengthsOf } from '@/utils/questions/counts'
import { orderCount } from '@/utils/questions/formulaGroups'
import { tickedChains } from '@/utils/questions/ticked'
import { list, refuse, text } from '../check'
import { checkRows, choice, isOn, whole } from './body'

/** The groups of formulas behind the lists of a request: additions end in p, subtractions in m. */
const groups = { full_break_five: 5, advance_retreat: 10, combination: 69 }
const carries = invert(carryNames)
const lessons = invert(lessonNames)

/** What was ticked; the lists drop the plus of an addition. */
function ticked(body: Body): Tick[] {
  const labels = (name: string) => list(body[name] ?? [], label => text(label, '请选择口诀子项', 10), '请选择口诀子项', 50)
  const signed = (label: string) => label.startsWith('-') ? label : `+${label}`
  const ticks = [
    ...labels('straight').map(label => ({ parentLabel: '09b', label: lessons[label] ?? signed(label) })),
    ...Object.entries(groups).flatMap(([name, group]) => labels(name).map(label => ({ parentLabel: `${group}${label.startsWith('-') ? 'm' : 'p'}`, label: signed(label) }))),
    ...labels('twice_digit').map(label => ({ parentLabel: carries[label] ?? '', label: carries[label] ?? '' })),
  ]
  return ticks.length ? ticks : refuse('请选择口诀子项')
}

function numbersOf(body: Body, count: number): ChainNumbers {
  const advanced = isOn(body.basic_advanced)
  if (choice(body.type, 2) === 1) {
    const [digits, strokes] = [whole(body.few_wei, '位数', 1, 10), whole(body.few_bi, '笔数', 1, 50)]
    checkRows(strokes, count)
    return { digits, strokes, same: advanced && digits > 1 }
  }
  const lengths = lengthsOf(list(body.several, rows => whole(rows, '笔数', 0, 100), '请设置笔数', 6))
  checkRows(lengths.length, count)
  return { lengths, sort: choice(body.sort, 5), advanced }
}

function algorithm(body: Body, count: number) {
  const order = whole(body.order ?? 0, '口诀顺序', 0, orderCount - 1)
  const ticks = ticked(body)
  const next = tickedChains(order, ticks, numbersOf(body, count))
  // 同题对比: every chain comes twice in a row, so that the second run can be compared with the first.
  const times = isOn(body.contrast) ? 2 : 1
  // Every tick is tried, even in a set too short for all: what can't be asked is said each time, not now and then.
  return Array.from({ length: Math.max(Math.ceil(count / times), ticks.length) }, () => next().map(String))
    .flatMap(rows => Array.from({ length: times }, () => ({ list: rows })))
    .slice(0, count)
}

export const formulas = { formulasApi: algorithm } satisfies Partial<Generators>
