import type { QuestionGenerators } from './requestFields'
import { generateDecimalDivisions } from './decimalDivision'
import { generateEstimateQuestions } from './estimateQuestions'
import { generateFillInDivisions } from './fillInDivisions'
import { generateLongDivisions, generateOneDigitDivisions } from './longDivision'
import { generateStaggeredSubtractions } from './staggeredSubtractions'

export const divisionGenerators = {
  jiujiuFillGapApi: (body, questionCount) => generateFillInDivisions(body, questionCount, false),
  fillInRemainderApi: (body, questionCount) => generateFillInDivisions(body, questionCount, true),
  appraiserApi: generateEstimateQuestions,
  dislocationMinusApi: generateStaggeredSubtractions,
  oneDigitDivisionApi: generateOneDigitDivisions,
  multiDigitDivisionApi: (body, questionCount) => generateLongDivisions(body, questionCount, false),
  remainderDivisionApi: (body, questionCount) => generateLongDivisions(body, questionCount, true),
  divisionQuestionsApi: generateDecimalDivisions,
} satisfies Partial<QuestionGenerators>
