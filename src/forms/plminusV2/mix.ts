import type { Family } from '../families'
import type { Span } from './span'
import type { DigitCounts } from '@/config/dataConfig/params'
import { ask } from '@/config/service/generationCalls'
import { counts } from '@/utils/questions/counts'
import { sample } from '@/utils/random'
import { counted, listed } from '../options'
import { noNumbers, tooFew } from '../questions'
import { otherOrder, sort } from './signs'
import { countsIn, farthest, inAll, mixed, perLength, settleSpan, shortest, spanBody } from './span'

interface Mix extends Span { option: number, multiSort: number, pattern: number, strokeCount: number, type: number, group: number[] }

const isTens = ({ option }: Mix) => option === 3
const isBeads = ({ option }: Mix) => option === 4

const bases = ['5的组合、6-9的组合', '5的组合、10的组合', '10的组合、6-9的组合', '5的分解、6-9的分解', '5的分解、10的分解', '10的分解、6-9的分解', '10的组合', '10的分解']
/** The pairs of formulas of 易混动珠: those of one kind, and those that are each other's opposite. */
const pairs = ({ type }: Mix) => counted(...bases).filter(({ value }) => type === 1 ? Number(value) <= 6 : Number(value) > 6)

/** The longest number that 连续进位, 连续退位 and 多十少十 begin with. A child can't choose a shorter one. */
const widest: Record<number, number> = { 1: 3, 2: 4, 3: 2 }
/** How many numbers of some length a teacher begins with. */
const begun: Record<number, DigitCounts> = { 1: { digit3: 1 }, 2: { digit3: 0 }, 3: { digit2: 2 } }

/** Carries and borrows that are easily forgotten, and moves of beads that are easily mixed up. */
export function mix(teacher: boolean): Family<Mix> {
  /** Fewest numbers of a length. */
  const least = (choices: Mix) => teacher && !isTens(choices) ? 0 : 1
  return {
    name: '易错易混',
    initial: () => ({
      option: 1,
      mindigits: 1,
      maxdigits: 3,
      multiSort: 2,
      pattern: 1,
      strokeCount: 2,
      type: 1,
      group: [],
      digits: counts(1, { digit1: 3, digit2: 2 }),
      strokes: 6,
      ...teacher && { multiSort: 1, digits: counts(1, { digit3: 0 }), strokes: 2 },
    }),
    fields: [
      { at: 'option', kind: 'choice', options: counted('连续进位', '连续退位', '多十少十', '易混动珠') },
      { when: choices => !isBeads(choices), fields: [
        { at: 'pattern', row: '题型', kind: 'choice', options: counted('多十', '少十'), when: isTens },
        { ...shortest, max: ({ maxdigits }) => teacher ? shortest.max : maxdigits, apart: true },
        { ...farthest, min: ({ option }) => teacher ? 1 : widest[option] },
        ...teacher ? [...perLength({ min: least }), inAll] : [inAll, ...perLength({ min: least })],
        { ...sort, when: choices => !teacher && !isTens(choices) },
      ] },
      { when: isBeads, fields: [
        { at: 'strokeCount', row: '笔数', kind: 'choice', options: listed([2, '2笔'], [3, '3笔']), apart: true },
        { at: 'type', row: '类型', kind: 'choice', options: counted('相同', '互补') },
        { at: 'group', row: '组合', kind: 'several', options: pairs, when: ({ strokeCount }) => strokeCount === 2 },
      ] },
    ],
    settle: (choices, changed) => {
      if (changed === 'option' && !isBeads(choices)) {
        choices.maxdigits = widest[choices.option]
        if (teacher)
          Object.assign(choices.digits, begun[choices.option])
        if (teacher && isTens(choices))
          choices.mindigits = 2
      }
      if (changed === 'strokeCount' || changed === 'type')
        choices.group = choices.strokeCount === 3 ? sample(pairs(choices).map(({ value }) => Number(value)), 2) : []
      settleSpan(choices, changed, { width: isTens(choices) ? 2 : 4, least: least(choices) })
    },
    refusal: (choices) => {
      const { option, pattern, strokes, maxdigits, multiSort, group } = choices
      if (isBeads(choices))
        return !group.length && '请选择组合'
      if (!strokes)
        return noNumbers
      const borrows = isTens(choices) ? pattern === 1 : option === 2
      // A borrow needs a ten, and numbers of one digit come to one first.
      const fewest = borrows && maxdigits === 1 ? 3 : 2
      if (strokes < fewest)
        return tooFew(borrows ? '退位' : '进位', fewest)
      // The shorter ones before it are only enough for a second number of its length, or for a third digit.
      return option === 2 && multiSort === 3 && mixed(choices) && countsIn(choices).every(([length, count]) => count < (length === 1 ? 3 : 2)) && otherOrder
    },
    request: choices => isBeads(choices)
      ? ask('easyMixBeadsApi', { strokes_num: choices.strokeCount, type: choices.type, groups_and: choices.group })
      : ask('easyWrongMixApi', {
          ...spanBody(choices),
          ...isTens(choices) && { many_less_ten: choices.pattern },
          question_type: choices.option,
          sort: choices.multiSort,
          basic_advanced: false,
        }),
  }
}
