import { expect, it } from 'vitest'
import { aside } from './aside'
import { Refusal } from './check'

it('gives from its thread what the function gives, and refuses what it refuses', async () => {
  const check = aside<Pick<typeof import('./check'), 'count'>>(new URL('./check.ts', import.meta.url))
  const [value, refusal] = await Promise.allSettled([check('count', '12'), check('count', 'x', '题数有误')])
  expect(value).toEqual({ status: 'fulfilled', value: 12 })
  expect(refusal).toEqual({ status: 'rejected', reason: new Refusal('题数有误') })
})
