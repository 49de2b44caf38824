/** Exam sections of 世奥珠联, a grading exam with twelve levels. `levelTable.ts` explains the format. */
import { parseExamLevels } from '../levelTable'

export const level = parseExamLevels('diy1', [
  `+6 0,0,10 .2; ±4 0,0,10 .2 -3; x5 2 2; x3 2 3; x2 3 2; ÷2 3 2; ÷3 4 2; ÷3 5 3; ÷2 5 2`,
  `+12 0,7,3 .2; ±8 0,7,3 .2 -3`,
  `+12 0,10; ±8 0,10 -3`,
  `+12 0,8; ±8 0,8 -2`,
  `+6 0,6; +6 4,4; ±4 0,6 -2; ±4 4,4 -2`,
  `+6 8; +6 2,3; ±4 8 -2; ±4 2,3 -2`,
  `+10 7; +10 3,2`,
  `+10 6; +6 2,2; ±4 2,2 -2`,
  `+16 5; ±4 5 -2`,
  `+16 4; ±4 4 -1`,
  `±20 5 #1`,
  `±20 3 #1`,
])
