/** The forms of all drills, each as an edition shows it. */
export { dividedrillV2 } from './dividedrillV2'
export { multidrillV2 } from './multidrillV2'
export { plminusV2 } from './plminusV2'
