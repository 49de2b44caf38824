import type { Family } from './families'
import type { CalcCfg } from '@/config/exercise'
import { families as divisionFamilies } from './dividedrillV2'
import { families as multiplicationFamilies } from './multidrillV2'
import { families as chainFamilies } from './plminusV2'

const allFamilies: Family<any>[] = [chainFamilies, multiplicationFamilies, divisionFamilies].flatMap(families => Object.values(families(false)))

/** Returns the question family of a drill, or undefined if the drill has no families. */
export const familyOf = ({ params }: CalcCfg): Family<any> | undefined => allFamilies.find(({ name }) => !!params && 'calsName' in params && name === params.calsName)
