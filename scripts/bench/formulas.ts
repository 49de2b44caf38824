/**
 * Measures how long it takes to generate 100 add-subtract questions (such as 12+5-3) that practise a formula, and how
 * long the search takes if no such question exists.
 */
import type { TaskTimes } from './processorTime'
import { NewFormulas } from '@/utils/formulas/addSubtract'
import { measureProcessorTimes, repeatHundredTimes } from './processorTime'

function createQuestionGenerator(formulaIndex: number, strokes: number, digits: number) {
  return () => new NewFormulas(0, formulaIndex, { type: 1, strokes, digits }).getQA()
}

export function measureFormulaQuestionGenerationTimes(): TaskTimes[] {
  return measureProcessorTimes({
    'formula questions, 10 operands of 2 digits': repeatHundredTimes(createQuestionGenerator(20, 10, 2)),
    'formula questions, 50 operands of 10 digits': repeatHundredTimes(createQuestionGenerator(20, 50, 10)),
    'formula questions that are hard to find, 8 operands of 1 digit': repeatHundredTimes(createQuestionGenerator(37, 8, 1)),
    'search for a formula question that does not exist': createQuestionGenerator(42, 11, 1),
  }, 50)
}
