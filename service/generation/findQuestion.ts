import { generateUntilAccepted } from '@/utils/questions/limitedAttempts'
import { rejectRequest } from '../validation'

const noQuestionMessage = '没有符合要求的题目，请调整选项'

/**
 * Generates questions until one is accepted. After 500 attempts, throws an error that asks the user to change the
 * settings.
 */
export function findQuestion<Question extends object>(generateQuestion: () => Question | undefined, isAccepted: (question: Question) => boolean = () => true): Question {
  try {
    return generateUntilAccepted(generateQuestion, (question): question is Question => question !== undefined && isAccepted(question), 500)
  }
  catch {
    return rejectRequest(noQuestionMessage)
  }
}

/** Returns a preferred question if it finds one soon. Otherwise, returns any question that the settings allow. */
export function findPreferredQuestion<Question extends object>(generateQuestion: () => Question | undefined, isPreferred: (question: Question) => boolean): Question {
  let question = findQuestion(generateQuestion)
  for (let retries = 0; retries < 20 && !isPreferred(question); retries++)
    question = findQuestion(generateQuestion)
  return question
}
