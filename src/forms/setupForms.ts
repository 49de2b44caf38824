/** The forms of the student's set-up screens, by route name. */
import type { Form } from './formTypes'
import type { DrillSetupRoute } from '@/config/drills'
import { dbz } from './dbz'
import { dividedrillV2 } from './dividedrillV2'
import { drawbead } from './drawbead'
import { dsjj } from './dsjj'
import { formulasV2 } from './formulasV2'
import { expertIdentify, expertSpecial, levelIdentify, levelIdentifySazl, levelSpecial } from './leveldrill'
import { leveldrillV2 } from './leveldrillV2'
import { multidrillV2 } from './multidrillV2'
import { plminusV2 } from './plminusV2'
import { multiDivisCalc, plminCalc } from './settopic'
import { twins } from './twins'

type FormulasArguments = Parameters<typeof formulasV2>

export const setupForms: Record<DrillSetupRoute, (teachingOrderIndex: FormulasArguments[1], formulaType: FormulasArguments[2]) => Form<any>> = {
  plminCalc,
  multiDivisCalc,
  levelSpecial,
  expertSpecial,
  levelIdentify,
  levelIdentifySazl,
  expertIdentify,
  dsjj: () => dsjj('student'),
  dbz: () => dbz('student'),
  twins,
  formulasV2: (order, formulaType) => formulasV2('student', order, formulaType),
  plminusV2: () => plminusV2('student'),
  multidrillV2: () => multidrillV2('student'),
  dividedrillV2: () => dividedrillV2('student'),
  leveldrillV2: () => leveldrillV2('student'),
  drawBead: () => drawbead('student'),
}
