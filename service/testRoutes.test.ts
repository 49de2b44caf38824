import type { Hono } from 'hono'
import type { SimulatedFailure } from './testRoutes'
import { expect, it } from 'vitest'
import { studentCalls } from '@/config/service'
import { createService } from './index'
import { createDataFilePath, sendRequest } from './testing'

it('lets a browser test make exactly one call fail, but only in a service that was created for tests', async () => {
  const simulateFailure = (service: Hono, failure: SimulatedFailure) => service.request('/api/_next', { method: 'POST', body: JSON.stringify(failure) })
  const testing = createService({ dataFile: createDataFilePath(), testing: true })
  const getVersionCode = async () => (await sendRequest(testing, studentCalls.getVersion)).code
  await simulateFailure(testing, { path: studentCalls.getVersion.path, code: 50012 })
  expect([await getVersionCode(), await getVersionCode()]).toEqual([50012, 0])

  const service = createService({ dataFile: createDataFilePath() })
  expect((await simulateFailure(service, { path: '' })).status).toBe(404)
  expect((await service.request('/api/_state')).status).toBe(404)
})
