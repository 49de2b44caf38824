import type { QuestionGenerators, RequestBody } from './requestFields'
import type { LevelTableEntry } from '@/config/dataConfig/levelTable'
import { craft } from '@/config/dataConfig/classroom/levelcraft'
import { createAddSubtractSectionsText, level as mentalLevels } from '@/config/dataConfig/classroom/leveldrill'
import { parseExamLevels } from '@/config/dataConfig/levelTable'
import { generateQuestionsOfTableEntry } from '@/utils/questions/qgroup'
import { rejectRequest } from '../validation'
import { readWholeNumber } from './requestFields'

/**
 * Exams for the abacus (珠算), from level 1 (hardest) to level 10. Compared with the exams for mental arithmetic, the
 * numbers are longer. Multiplication begins at level 8 instead of 6, and division at level 7 instead of 5.
 */
const abacusLevels = parseExamLevels('diy2', [
  `${createAddSubtractSectionsText(4, '0,0,2,6,2', 3)}; x20 3 3; ÷20 2 3`,
  `${createAddSubtractSectionsText(4, '0,0,5,5', 3)}; x10 3 2; x10 3 3; ÷10 2 2; ÷10 2 3`,
  `${createAddSubtractSectionsText(4, '0,0,4,4', 2)}; x20 3 2; ÷20 2 2`,
  `${createAddSubtractSectionsText(4, '0,0,6,2', 2)}; x10 2 2; x10 3 2; ÷10 1 3; ÷10 2 2`,
  `${createAddSubtractSectionsText(4, '0,2,6', 2)}; x20 2 2; ÷20 1 3`,
  `${createAddSubtractSectionsText(4, '0,4,4', 2)}; x10 3 1; x10 2 2; ÷10 1 2; ÷10 1 3`,
  `${createAddSubtractSectionsText(4, '0,5,2', 2)}; x10 2 1; x10 3 1; ÷20 1 2`,
  `${createAddSubtractSectionsText(4, '0,5,1', 1)}; x20 2 1`,
  createAddSubtractSectionsText(6, '2,4', 1),
  createAddSubtractSectionsText(6, '2,2', 1),
])

/** Exam for 段位 (dan), which is harder than level 1. */
const danLevels = parseExamLevels('diy2', [`${createAddSubtractSectionsText(4, '0,0,6,6', 3)}; x10 2 3; x10 3 3; ÷10 2 3; ÷10 3 2`])

const questionTypes = ['plus', 'plmin', 'multi', 'divis']

const splitIntoSheets = <Item>(items: Item[]): Item[][] => Array.from({ length: Math.ceil(items.length / 10) }, (_, sheet) => items.slice(10 * sheet, 10 * sheet + 10))

/**
 * Returns a function that generates the questions of a level: a whole exam, whose length is fixed, or `questionCount`
 * questions of one type. `usesSheets` divides the add-subtract questions into sheets of ten, as in the junior expert
 * exam (能手鉴定).
 */
function createLevelGenerator(levelTable: LevelTableEntry[], usesSheets = false) {
  return (body: RequestBody, questionCount: number) => {
    const level = levelTable[body.grade === null ? 0 : readWholeNumber(body.grade, '级别', 1, levelTable.length) - 1]!
    const isExam = readWholeNumber(body.identify_train, '题型', 1, 2) === 1
    const questionType = questionTypes[readWholeNumber(body.train_type, '题型', 0, 3)]!
    const questions = [...generateQuestionsOfTableEntry(level, isExam ? '等级鉴定' : '级别专项', [questionType], questionCount)]
    if (!questions.length)
      rejectRequest('该级别没有这种题型，请重新选择')

    const selectBySign = (sign: string) => questions.flatMap(({ q, a }) => (q[1]?.match(/^[x÷]/)?.[0] ?? '') === sign
      ? [{ list: q.map(operand => operand.replace(sign, '')), answer: a, quality: true }]
      : [])
    const addSubtractQuestions = selectBySign('')
    return { addition_subtraction: usesSheets ? splitIntoSheets(addSubtractQuestions) : addSubtractQuestions, multiplication: selectBySign('x'), division: selectBySign('÷') }
  }
}

export const levelQuestionGenerators = {
  levelIssueSetApi: createLevelGenerator(mentalLevels),
  leveRankDanApi: createLevelGenerator(danLevels),
  levelBeadOrdinaryApi: createLevelGenerator(abacusLevels),
  levelBeadExpertApi: createLevelGenerator(craft.slice(0, 6), true),
} satisfies Partial<QuestionGenerators>
