import { expect, it } from 'vitest'
import { InvalidRequest } from './validation'
import { loadModuleInWorker } from './workerThread'

it('returns the result of a function from the worker thread, or throws the same error as the function', async () => {
  const callInWorker = loadModuleInWorker<Pick<typeof import('./validation'), 'validateWholeNumber'>>(new URL('./validation.ts', import.meta.url))
  const [value, error] = await Promise.allSettled([callInWorker('validateWholeNumber', '12'), callInWorker('validateWholeNumber', 'x', '题数有误')])
  expect(value).toEqual({ status: 'fulfilled', value: 12 })
  expect(error).toEqual({ status: 'rejected', reason: new InvalidRequest('题数有误') })
})
