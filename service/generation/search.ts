import { attempt } from '@/utils/questions/attempt'
import { refuse } from '../check'

const noneFits = '没有符合要求的题目，请调整选项'

/** Searches are short: what a set-up allows at all comes up soon. */
export function search<T extends object>(make: () => T | undefined, accept: (made: T) => boolean = () => true): T {
  try {
    return attempt(make, (made): made is T => made !== undefined && accept(made), 500)
  }
  catch {
    return refuse(noneFits)
  }
}

/** What is wished for where the settings allow it, and else what they do allow. */
export function searchBest<T extends object>(make: () => T | undefined, wished: (made: T) => boolean): T {
  let made = search(make)
  for (let tries = 0; tries < 20 && !wished(made); tries++)
    made = search(make)
  return made
}
