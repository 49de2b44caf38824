import type { Kind } from './rules'
import { expect, it } from 'vitest'
import { banks, drawQuiz, isRight } from './rules'

it('creates questions with exactly one right option, and uses every question of the list', () => {
  for (const questionType of Object.keys(banks) as Kind[]) {
    const usedQuestions = new Set<unknown>()
    for (let round = 0; round < 1000; round++) {
      const questions = drawQuiz(questionType)
      questions.forEach(question => usedQuestions.add(question.row.join(' ') + question.blank))
      const rightOptionCounts = questions.map(question => question.options.filter(option => isRight(question, option)).length)
      const haveDifferentOptions = questions.map(({ options }) => new Set(options).size === options.length)
      if (rightOptionCounts.join() !== '1,1,1' || haveDifferentOptions.includes(false))
        expect.fail(JSON.stringify(questions))
    }
    expect(usedQuestions.size, questionType).toBe(banks[questionType].length)
  }
})
