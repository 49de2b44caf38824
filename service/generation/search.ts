import { attempt } from '@/utils/questions/attempt'
import { refuse } from '../check'

const noQuestionMessage = '没有符合要求的题目，请调整选项'

/**
 * Generates questions until one is accepted. After 500 attempts, throws an error that asks the user to change the
 * settings.
 */
export function search<Question extends object>(generateQuestion: () => Question | undefined, isAccepted: (question: Question) => boolean = () => true): Question {
  try {
    return attempt(generateQuestion, (question): question is Question => question !== undefined && isAccepted(question), 500)
  }
  catch {
    return refuse(noQuestionMessage)
  }
}

/** Returns a preferred question if it finds one soon. Otherwise, returns any question that the settings allow. */
export function searchBest<Question extends object>(generateQuestion: () => Question | undefined, isPreferred: (question: Question) => boolean): Question {
  let question = search(generateQuestion)
  for (let retries = 0; retries < 20 && !isPreferred(question); retries++)
    question = search(generateQuestion)
  return question
}
