import { expect, it } from 'vitest'
import { aside } from './aside'
import { Refusal } from './check'

it('returns the result of a function from the worker thread, or throws the same error as the function', async () => {
  const callInWorker = aside<Pick<typeof import('./check'), 'count'>>(new URL('./check.ts', import.meta.url))
  const [value, error] = await Promise.allSettled([callInWorker('count', '12'), callInWorker('count', 'x', '题数有误')])
  expect(value).toEqual({ status: 'fulfilled', value: 12 })
  expect(error).toEqual({ status: 'rejected', reason: new Refusal('题数有误') })
})
