/** Reads the script time and the number of objects of a page from the browser's developer tools. */
import type { CDPSession } from '@playwright/test'

/**
 * Returns how many milliseconds the page's scripts have run so far. Only the processor time of the page counts, if the
 * caller has enabled `threadTicks`.
 */
export async function getScriptMilliseconds(client: CDPSession): Promise<number> {
  const { metrics } = await client.send('Performance.getMetrics')
  return 1000 * metrics.find(({ name }) => name === 'ScriptDuration')!.value
}

/** Returns the number of objects in memory. The heap size isn't used, because it also grows with compiled code. */
export async function countObjectsInMemory(client: CDPSession): Promise<number> {
  const { result: { objectId: prototypeObjectId = '' } } = await client.send('Runtime.evaluate', { expression: 'Object.prototype' })
  const { objects: { objectId = '' } } = await client.send('Runtime.queryObjects', { prototypeObjectId })
  const { result } = await client.send('Runtime.callFunctionOn', { objectId, functionDeclaration: 'function () { return this.length }' })
  await client.send('Runtime.releaseObject', { objectId })
  return result.value as number
}
