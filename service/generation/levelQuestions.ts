import type { QuestionGenerators, RequestBody } from './requestFields'
import type { Question } from '@/config/dataConfig/generatorSettings'
import type { LevelTableEntry } from '@/config/dataConfig/levelTable'
import type { LevelItem, LevelQuestions } from '@/config/service'
import { chunk } from 'es-toolkit'
import { craft } from '@/config/dataConfig/classroom/levelcraft'
import { createAddSubtractExamText, level as mentalLevels } from '@/config/dataConfig/classroom/leveldrill'
import { parseExamLevels } from '@/config/dataConfig/levelTable'
import { generateQuestionsOfTableEntry } from '@/utils/questions/qgroup'
import { rejectRequest } from '../validation'
import { readWholeNumber } from './requestFields'

/**
 * Exams for the abacus (珠算), from level 1 (hardest) to level 10. Compared with the exams for mental arithmetic, the
 * numbers are longer. Multiplication begins at level 8 instead of 6, and division at level 7 instead of 5.
 *
 * Each text describes the questions of one level. For example, level 1 has:
 *
 *     createAddSubtractExamText(4, '0,0,2,6,2', 3)
 *                 4 groups of 5 questions: 3 without subtraction, and 2 in which 3 numbers are subtracted. Each
 *                 question has 2 numbers with 3 digits, 6 numbers with 4 digits and 2 numbers with 5 digits.
 *     x20 3 3     20 multiplications: a number with 3 digits times a number with 3 digits
 *     ÷20 2 3     20 divisions: the divisor has 2 digits, and the quotient 3 digits
 *
 * "diy2" stands for this meaning of the two numbers after "÷". In the texts of some other exams, they are the digits of
 * the dividend and the divisor.
 */
const abacusLevels = parseExamLevels('diy2', [
  `${createAddSubtractExamText(4, '0,0,2,6,2', 3)}; x20 3 3; ÷20 2 3`,
  `${createAddSubtractExamText(4, '0,0,5,5', 3)}; x10 3 2; x10 3 3; ÷10 2 2; ÷10 2 3`,
  `${createAddSubtractExamText(4, '0,0,4,4', 2)}; x20 3 2; ÷20 2 2`,
  `${createAddSubtractExamText(4, '0,0,6,2', 2)}; x10 2 2; x10 3 2; ÷10 1 3; ÷10 2 2`,
  `${createAddSubtractExamText(4, '0,2,6', 2)}; x20 2 2; ÷20 1 3`,
  `${createAddSubtractExamText(4, '0,4,4', 2)}; x10 3 1; x10 2 2; ÷10 1 2; ÷10 1 3`,
  `${createAddSubtractExamText(4, '0,5,2', 2)}; x10 2 1; x10 3 1; ÷20 1 2`,
  `${createAddSubtractExamText(4, '0,5,1', 1)}; x20 2 1`,
  createAddSubtractExamText(6, '2,4', 1),
  createAddSubtractExamText(6, '2,2', 1),
])

/** Exam for 段位 (dan), which is harder than level 1. It has the same format as `abacusLevels`. */
const danLevels = parseExamLevels('diy2', [`${createAddSubtractExamText(4, '0,0,6,6', 3)}; x10 2 3; x10 3 3; ÷10 2 3; ÷10 3 2`])

/** Question types of a special drill. `train_type` is the index. */
const questionTypes = ['plus', 'plmin', 'multi', 'divis']

/** Returns the requested level. For 段位, `grade` is null, because the table has only one level. */
function readLevel(levelTable: LevelTableEntry[], grade: unknown): LevelTableEntry {
  const level = grade === null ? 1 : readWholeNumber(grade, '级别', 1, levelTable.length)
  return levelTable[level - 1]!
}

/** Returns "x" for a multiplication, "÷" for a division and undefined for an add-subtract question. */
function getSign({ q: operands }: Question): string | undefined {
  return operands[1]?.match(/^[x÷]/)?.[0]
}

/** Converts a question to the format of the reply, in which the operands have no "x" or "÷". */
function createLevelItem({ q: operands, a: answer }: Question): LevelItem {
  return { list: operands.map(operand => operand.replace(/^[x÷]/, '')), answer, quality: true }
}

/**
 * Returns a function that generates the questions of a level: a whole exam, whose length is fixed, or `questionCount`
 * questions of one type. `usesSheets` divides the add-subtract questions into sheets of ten, as in the junior expert
 * exam (能手鉴定).
 */
function createLevelGenerator(levelTable: LevelTableEntry[], usesSheets = false) {
  return (body: RequestBody, questionCount: number): LevelQuestions => {
    const level = readLevel(levelTable, body.grade)
    const isExam = readWholeNumber(body.identify_train, '题型', 1, 2) === 1
    const questionType = questionTypes[readWholeNumber(body.train_type, '题型', 0, 3)]!
    const questions = [...generateQuestionsOfTableEntry(level, isExam ? '等级鉴定' : '级别专项', [questionType], questionCount)]
    if (!questions.length)
      rejectRequest('该级别没有这种题型，请重新选择')

    const addSubtractItems = questions.filter(question => !getSign(question)).map(createLevelItem)
    return {
      addition_subtraction: usesSheets ? chunk(addSubtractItems, 10) : addSubtractItems,
      multiplication: questions.filter(question => getSign(question) === 'x').map(createLevelItem),
      division: questions.filter(question => getSign(question) === '÷').map(createLevelItem),
    }
  }
}

export const levelQuestionGenerators = {
  levelIssueSetApi: createLevelGenerator(mentalLevels),
  leveRankDanApi: createLevelGenerator(danLevels),
  levelBeadOrdinaryApi: createLevelGenerator(abacusLevels),
  levelBeadExpertApi: createLevelGenerator(craft.slice(0, 6), true),
} satisfies Partial<QuestionGenerators>
