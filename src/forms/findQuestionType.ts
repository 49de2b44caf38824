import type { QuestionType } from './questionTypeForm'
import type { CalcCfg } from '@/config/exercise'
import { createDivisionQuestionTypes } from './dividedrillV2'
import { createMultiplicationQuestionTypes } from './multidrillV2'
import { createAddSubtractQuestionTypes } from './plminusV2'

const allQuestionTypes: QuestionType<any>[] = [createAddSubtractQuestionTypes, createMultiplicationQuestionTypes, createDivisionQuestionTypes].flatMap(createQuestionTypes => Object.values(createQuestionTypes(false)))

/** Returns the question type (题型) of a drill, or undefined if the drill has no question types. */
export const findQuestionType = ({ params }: CalcCfg): QuestionType<any> | undefined => allQuestionTypes.find(({ name }) => !!params && 'calsName' in params && name === params.calsName)
