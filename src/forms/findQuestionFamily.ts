import type { QuestionFamily } from './familyForm'
import type { CalcCfg } from '@/config/exercise'
import { createDivisionFamilies } from './dividedrillV2'
import { createMultiplicationFamilies } from './multidrillV2'
import { createChainFamilies } from './plminusV2'

const allQuestionTypes: QuestionFamily<any>[] = [createChainFamilies, createMultiplicationFamilies, createDivisionFamilies].flatMap(createQuestionTypes => Object.values(createQuestionTypes(false)))

/** Returns the question type (题型) of a drill, or undefined if the drill has no question types. */
export const findQuestionFamily = ({ params }: CalcCfg): QuestionFamily<any> | undefined => allQuestionTypes.find(({ name }) => !!params && 'calsName' in params && name === params.calsName)
