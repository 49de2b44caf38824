/** The forms of all drills, each as an edition shows it. */
export { dividedrillV2 } from './dividedrillV2'
export { formulas } from './formulas'
export { formulasV2 } from './formulasV2'
export { expertIdentify, expertSpecial, leveldrill, levelIdentify, levelIdentifySazl, levelSpecial } from './leveldrill'
export { leveldrillV2 } from './leveldrillV2'
export { multidrillV2 } from './multidrillV2'
export { plminusV2 } from './plminusV2'
