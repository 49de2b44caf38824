import type { Family } from './families'
import type { CalcCfg } from '@/config/exercise'
import { families as quotients } from './dividedrillV2'
import { families as products } from './multidrillV2'
import { families as chains } from './plminusV2'

const all: Family<any>[] = [chains, products, quotients].flatMap(families => Object.values(families(false)))

/** The family that the questions of a drill come from, where they come in families. */
export const familyOf = ({ params }: CalcCfg) => all.find(({ name }) => !!params && 'calsName' in params && name === params.calsName)
