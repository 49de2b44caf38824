import type { TaskTimes } from './processorTime'
import { measureArithmeticGenerationTimes } from './arithmetic'
import { measureFormulaQuestionGenerationTimes } from './formulas'
import { measureDrillGenerationTimes } from './questions'

/** Measures how long it takes to generate 100 questions of each kind. */
export function measureGenerationTimes(): TaskTimes[] {
  return [...measureFormulaQuestionGenerationTimes(), ...measureArithmeticGenerationTimes(), ...measureDrillGenerationTimes()]
}
