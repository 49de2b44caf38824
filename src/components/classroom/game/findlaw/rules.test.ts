import type { Kind } from './rules'
import { expect, it } from 'vitest'
import { banks, drawQuiz, isRight } from './rules'

it('asks what exactly one of the options answers', () => {
  for (const kind of Object.keys(banks) as Kind[]) {
    const asked = new Set<unknown>()
    for (let quiz = 0; quiz < 1000; quiz++) {
      const questions = drawQuiz(kind)
      questions.forEach(question => asked.add(question.row.join(' ') + question.blank))
      const answers = questions.map(question => question.options.filter(option => isRight(question, option)).length)
      const different = questions.map(({ options }) => new Set(options).size === options.length)
      if (answers.join() !== '1,1,1' || different.includes(false))
        expect.fail(JSON.stringify(questions))
    }
    expect(asked.size, kind).toBe(banks[kind].length)
  }
})
