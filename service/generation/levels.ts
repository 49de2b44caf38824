import type { Body, Generators } from './body'
import type { LevelTableEntry } from '@/config/dataConfig/levels'
import { craft } from '@/config/dataConfig/classroom/levelcraft'
import { level as mentalLevels, pairs } from '@/config/dataConfig/classroom/leveldrill'
import { levels as parseLevelTable } from '@/config/dataConfig/levels'
import { tableQuestions } from '@/utils/questions/qgroup'
import { refuse } from '../check'
import { whole } from './body'

/**
 * Exams for the abacus (珠算), level 1 first. Compared with the exams for mental arithmetic, the operands are longer.
 * Multiplication begins at level 8 instead of level 6, and division at level 7 instead of level 5.
 */
const abacusLevels = parseLevelTable('diy2', [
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

/** Exam for 段位 (dan), which is harder than level 1. */
const danLevels = parseLevelTable('diy2', [`${pairs(4, '0,0,6,6', 3)}; x10 2 3; x10 3 3; ÷10 2 3; ÷10 3 2`])

const questionKinds = ['plus', 'plmin', 'multi', 'divis']

const splitIntoSheets = <Item>(items: Item[]): Item[][] => Array.from({ length: Math.ceil(items.length / 10) }, (_, sheet) => items.slice(10 * sheet, 10 * sheet + 10))

/**
 * Returns a function that generates the questions of a level: a whole exam, whose length is fixed, or `questionCount`
 * questions of one kind. The junior expert exam (能手鉴定) needs its chains in sheets of ten.
 */
function createLevelGenerator(levelTable: LevelTableEntry[], usesSheets = false) {
  return (body: Body, questionCount: number) => {
    const level = levelTable[body.grade === null ? 0 : whole(body.grade, '级别', 1, levelTable.length) - 1]!
    const isExam = whole(body.identify_train, '题型', 1, 2) === 1
    const questionKind = questionKinds[whole(body.train_type, '题型', 0, 3)]!
    const questions = [...tableQuestions(level, isExam ? '等级鉴定' : '级别专项', [questionKind], questionCount)]
    if (!questions.length)
      refuse('该级别没有这种题型，请重新选择')

    const selectBySign = (sign: string) => questions.flatMap(({ q, a }) => (q[1]?.match(/^[x÷]/)?.[0] ?? '') === sign
      ? [{ list: q.map(operand => operand.replace(sign, '')), answer: a, quality: true }]
      : [])
    const chains = selectBySign('')
    return { addition_subtraction: usesSheets ? splitIntoSheets(chains) : chains, multiplication: selectBySign('x'), division: selectBySign('÷') }
  }
}

export const levels = {
  levelIssueSetApi: createLevelGenerator(mentalLevels),
  leveRankDanApi: createLevelGenerator(danLevels),
  levelBeadOrdinaryApi: createLevelGenerator(abacusLevels),
  levelBeadExpertApi: createLevelGenerator(craft.slice(0, 6), true),
} satisfies Partial<Generators>
