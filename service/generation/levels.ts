import type { Body, Generators } from './body'
import { genQGroup } from '@/utils/questions/qgroup'
import { refuse } from '../check'
import { whole } from './body'

const kinds = ['plus', 'plmin', 'multi', 'divis']

/** Expert exams come on sheets of ten. */
const sheets = <T>(items: T[]) => Array.from({ length: Math.ceil(items.length / 10) }, (_, sheet) => items.slice(10 * sheet, 10 * sheet + 10))

/**
 * The exam of a level, as long as the level fixes it, or as many questions as asked for of one kind.
 * `levels` are the levels of the table that stand for the standard's own, from the hardest on.
 */
function levelQuestions(standard: string, levels: number[], inSheets = false) {
  return (body: Body, count: number) => {
    const level = levels[body.grade === null ? 0 : whole(body.grade, '级别', 1, levels.length) - 1]!
    const exam = whole(body.identify_train, '题型', 1, 2) === 1
    const kind = kinds[whole(body.train_type, '题型', 0, 3)]!
    const { questions, answers } = genQGroup({ standard, mode: exam ? '等级鉴定' : '级别专项', level, spacial: [kind] }, count)
    if (!questions.length)
      refuse('该级别没有这种题型，请重新选择')

    const having = (sign: string) => questions.flatMap((question, at) => (question[1]?.match(/^[x÷]/)?.[0] ?? '') === sign
      ? [{ list: question.map(operand => operand.replace(sign, '')), answer: answers[at]!, quality: true }]
      : [])
    const chains = having('')
    return { addition_subtraction: inSheets ? sheets(chains) : chains, multiplication: having('x'), division: having('÷') }
  }
}

const mental = '珠心算等级鉴定(2020)'

export const levels = {
  levelIssueSetApi: levelQuestions(mental, [1, 2, 3, 4, 5, 6, 7, 8, 9, 10]),
  leveRankDanApi: levelQuestions(mental, [1]),
  // On the abacus products and quotients are asked for two levels earlier.
  levelBeadOrdinaryApi: levelQuestions(mental, [1, 2, 3, 4, 4, 5, 5, 6, 8, 10]),
  levelBeadExpertApi: levelQuestions('新少儿能手鉴定', [1, 2, 3, 4, 5, 6], true),
} satisfies Partial<Generators>
