/** The question makers behind the 25 operations, over the generators that the editions themselves use. */
import type { Generators } from '../generation'
import { Refusal } from '../check'
import { addSubtract } from './addSubtract'
import { divisions } from './division'
import { formulas } from './formulas'
import { levels } from './levels'
import { multiplication } from './multiplication'

const makers: Generators = { ...addSubtract, ...formulas, ...levels, ...multiplication, ...divisions }

/** What a generator says in Chinese is meant for the user. */
const forTheUser = /[\u4E00-\u9FFF]/

export const generators = Object.fromEntries(Object.entries(makers).map(([name, make]) => [name, (body: Record<string, unknown>) => {
  try {
    return make(body)
  }
  catch (error) {
    throw error instanceof Error && forTheUser.test(error.message) ? new Refusal(error.message) : error
  }
}])) as Generators
