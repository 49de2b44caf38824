import { generateUntilAccepted } from '@/utils/questions/limitedAttempts'
import { rejectRequest } from '../validation'

const noQuestionMessage = '没有符合要求的题目，请调整选项'

/**
 * Generates questions until one is accepted. After 500 attempts, throws an error that asks the user to change the
 * settings: if the settings allow any question, it is usually found much earlier.
 */
export function generateAcceptedQuestion<Question extends object>(generateQuestion: () => Question | undefined, isAccepted: (question: Question) => boolean = () => true): Question {
  try {
    return generateUntilAccepted(generateQuestion, (question): question is Question => question !== undefined && isAccepted(question), 500)
  }
  catch {
    return rejectRequest(noQuestionMessage)
  }
}

/** Returns the first preferred value. If none is preferred after `maxRetries` retries, returns the last value. */
export function generatePreferredValue<T>(generate: () => T, isPreferred: (value: T) => boolean, maxRetries: number): T {
  let value = generate()
  for (let retryCount = 0; retryCount < maxRetries && !isPreferred(value); retryCount++)
    value = generate()
  return value
}

/** Returns a preferred question if one is found within 20 retries. Otherwise, returns any question. */
export function generatePreferredQuestion<Question extends object>(generateQuestion: () => Question | undefined, isPreferred: (question: Question) => boolean): Question {
  return generatePreferredValue(() => generateAcceptedQuestion(generateQuestion), isPreferred, 20)
}
