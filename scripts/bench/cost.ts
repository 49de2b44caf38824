/** What a page costs its device. */
import type { CDPSession } from '@playwright/test'

/** Milliseconds of script so far. Only the time that the page itself had the processor counts, once `threadTicks` are on. */
export async function scriptTime(client: CDPSession) {
  const { metrics } = await client.send('Performance.getMetrics')
  return 1000 * metrics.find(({ name }) => name === 'ScriptDuration')!.value
}

/** Counts what is alive, since the size of the heap also grows with compiled code. */
export async function liveObjects(client: CDPSession) {
  const { result: { objectId: prototypeObjectId = '' } } = await client.send('Runtime.evaluate', { expression: 'Object.prototype' })
  const { objects: { objectId = '' } } = await client.send('Runtime.queryObjects', { prototypeObjectId })
  const { result } = await client.send('Runtime.callFunctionOn', { objectId, functionDeclaration: 'function () { return this.length }' })
  await client.send('Runtime.releaseObject', { objectId })
  return result.value as number
}
