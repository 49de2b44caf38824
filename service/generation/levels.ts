import type { Body, Generators } from './body'
import type { LevelTableEntry } from '@/config/dataConfig/levels'
import { craft } from '@/config/dataConfig/classroom/levelcraft'
import { level as mental, pairs } from '@/config/dataConfig/classroom/leveldrill'
import { levels as tableOf } from '@/config/dataConfig/levels'
import { tableQuestions } from '@/utils/questions/qgroup'
import { refuse } from '../check'
import { whole } from './body'

/** On the abacus numbers are longer, and products and quotients are asked for two levels earlier. */
const ordinary = tableOf('diy2', [
  `${pairs(4, '0,0,2,6,2', 3)}; x20 3 3; ÷20 2 3`,
  `${pairs(4, '0,0,5,5', 3)}; x10 3 2; x10 3 3; ÷10 2 2; ÷10 2 3`,
  `${pairs(4, '0,0,4,4', 2)}; x20 3 2; ÷20 2 2`,
  `${pairs(4, '0,0,6,2', 2)}; x10 2 2; x10 3 2; ÷10 1 3; ÷10 2 2`,
  `${pairs(4, '0,2,6', 2)}; x20 2 2; ÷20 1 3`,
  `${pairs(4, '0,4,4', 2)}; x10 3 1; x10 2 2; ÷10 1 2; ÷10 1 3`,
  `${pairs(4, '0,5,2', 2)}; x10 2 1; x10 3 1; ÷20 1 2`,
  `${pairs(4, '0,5,1', 1)}; x20 2 1`,
  pairs(6, '2,4', 1),
  pairs(6, '2,2', 1),
])

/** Beyond the first level. */
const dan = tableOf('diy2', [`${pairs(4, '0,0,6,6', 3)}; x10 2 3; x10 3 3; ÷10 2 3; ÷10 3 2`])

const kinds = ['plus', 'plmin', 'multi', 'divis']

/** Expert exams come on sheets of ten. */
const sheets = <T>(items: T[]) => Array.from({ length: Math.ceil(items.length / 10) }, (_, sheet) => items.slice(10 * sheet, 10 * sheet + 10))

/** The exam of a level, as long as the level fixes it, or as many questions as asked for of one kind. */
function levelQuestions(table: LevelTableEntry[], inSheets = false) {
  return (body: Body, count: number) => {
    const level = table[body.grade === null ? 0 : whole(body.grade, '级别', 1, table.length) - 1]!
    const exam = whole(body.identify_train, '题型', 1, 2) === 1
    const kind = kinds[whole(body.train_type, '题型', 0, 3)]!
    const questions = [...tableQuestions(level, exam ? '等级鉴定' : '级别专项', [kind], count)]
    if (!questions.length)
      refuse('该级别没有这种题型，请重新选择')

    const having = (sign: string) => questions.flatMap(({ q, a }) => (q[1]?.match(/^[x÷]/)?.[0] ?? '') === sign
      ? [{ list: q.map(operand => operand.replace(sign, '')), answer: a, quality: true }]
      : [])
    const chains = having('')
    return { addition_subtraction: inSheets ? sheets(chains) : chains, multiplication: having('x'), division: having('÷') }
  }
}

export const levels = {
  levelIssueSetApi: levelQuestions(mental),
  leveRankDanApi: levelQuestions(dan),
  levelBeadOrdinaryApi: levelQuestions(ordinary),
  levelBeadExpertApi: levelQuestions(craft.slice(0, 6), true),
} satisfies Partial<Generators>
