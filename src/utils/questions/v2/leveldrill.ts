/** 级别训练 (level drill): exams of the grading standards, and special drills with one question type. */
import type { ConvertedQuestion } from './convertedQuestions'
import type { ServiceReplyConverter } from './replyConverter'
import type { LevelData } from '@/config/dataConfig/serviceDrillParams'
import type { LevelCallName, LevelItem, LevelQuestions, QuestionRequest } from '@/config/service/generationCalls'
import { createQuestionRequest } from '@/config/service/generationCalls'
import { getGradingStandard } from '../gradingStandards'
import { createQuestionDisplayInfo } from '../questionDisplayInfo'
import { createAddSubtractQuestion, createQuestionSet } from './convertedQuestions'

/** Question types of the special drills. The service expects the index in this list, or 3 for divisions. */
const questionTypes = ['plus', 'plmin', 'multi']

/**
 * Builds the request without a question count, which `requestQuestions` adds under the field name
 * of the call. The first entry of `spacial` is the question type, and an empty array falls back to
 * an empty text.
 */
export function createLevelQuestionsRequest({ standard, mode, level, spacial: [questionType = ''] }: LevelData): QuestionRequest<LevelCallName> {
  const isExam = mode === '等级鉴定'
  // A level that isn't a number, such as 段位, is sent as null. In a special drill, "plmin" gives 1,
  // and a type outside the list gives the list's length, 3, so a new entry in the list would
  // change the number sent for divisions.
  return createQuestionRequest(getGradingStandard(standard).serviceCallName, {
    grade: Number(level) || null,
    identify_train: isExam ? 1 : 2,
    train_type: isExam ? 0 : questionTypes.includes(questionType) ? questionTypes.indexOf(questionType) : questionTypes.length,
    is_statistics: false,
  })
}

/**
 * The answer of the service replaces the calculated one. The format already ends with "=", so the
 * answer is appended: "12-5+7=" becomes "12-5+7=14".
 */
function convertAddSubtractItem({ list, answer }: LevelItem): ConvertedQuestion {
  const { question, info } = createAddSubtractQuestion(list)
  return { question, answer: `${answer}`, info: { ...info, format: info.format + answer } }
}

/**
 * The sign belongs to the second operand: 56 and 8 become "56" and "÷8", with the format "56÷8=7".
 */
function createItemConverter(type: 'multi' | 'divis', sign: string) {
  return ({ list: [first, second], answer }: LevelItem): ConvertedQuestion => ({
    question: [`${first}`, `${sign}${second}`],
    answer: `${answer}`,
    info: createQuestionDisplayInfo(type, `${first}${sign}${second}=${answer}`),
  })
}

export const levelReplyConverter: ServiceReplyConverter<LevelQuestions> = {
  title: '级别训练',
  convert: ({ addition_subtraction, multiplication, division }) => {
    // Items with a falsy `quality` are dropped, so the set can be smaller than the requested
    // quantity. The default covers groups that are absent from the reply.
    const filterVisible = (items: LevelItem[] = []) => items.filter(({ quality }) => quality)
    // Additions and subtractions arrive as nested lists and are flattened by one level before
    // filtering. The set keeps this order of operations.
    return createQuestionSet([
      ...filterVisible(addition_subtraction?.flat()).map(convertAddSubtractItem),
      ...filterVisible(multiplication).map(createItemConverter('multi', 'x')),
      ...filterVisible(division).map(createItemConverter('divis', '÷')),
    ])
  },
}
