import type { QuestionFamily } from './familyForm'
import type { CalcCfg } from '@/config/exercise'
import { createDivisionFamilies as divisionFamilies } from './dividedrillV2'
import { createMultiplicationFamilies as multiplicationFamilies } from './multidrillV2'
import { createChainFamilies as chainFamilies } from './plminusV2'

const allFamilies: QuestionFamily<any>[] = [chainFamilies, multiplicationFamilies, divisionFamilies].flatMap(families => Object.values(families(false)))

/** Returns the question family of a drill, or undefined if the drill has no families. */
export const findQuestionFamily = ({ params }: CalcCfg): QuestionFamily<any> | undefined => allFamilies.find(({ name }) => !!params && 'calsName' in params && name === params.calsName)
