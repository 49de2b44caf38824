import type { QuestionType } from './rules'
import { expect, it } from 'vitest'
import { isRightOption, pickRandomQuestions, questionsByType } from './rules'

it('creates questions with exactly one right option, and uses every question of the list', () => {
  for (const questionType of Object.keys(questionsByType) as QuestionType[]) {
    const usedQuestions = new Set<unknown>()
    for (let round = 0; round < 1000; round++) {
      const questions = pickRandomQuestions(questionType)
      questions.forEach(question => usedQuestions.add(question.row.join(' ') + question.blankIndex))
      const rightOptionCounts = questions.map(question => question.options.filter(option => isRightOption(question, option)).length)
      const haveDifferentOptions = questions.map(({ options }) => new Set(options).size === options.length)
      if (rightOptionCounts.join() !== '1,1,1' || haveDifferentOptions.includes(false))
        expect.fail(JSON.stringify(questions))
    }
    expect(usedQuestions.size, questionType).toBe(questionsByType[questionType].length)
  }
})
