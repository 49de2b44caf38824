/**
 * Runs in the worker thread of `workerThread.ts`: loads one module and calls its functions. This file is JavaScript,
 * because the thread can load TypeScript only after `register()`.
 */
import { fileURLToPath } from 'node:url'
import { parentPort, workerData } from 'node:worker_threads'
import { register } from 'tsx/esm/api'

register({ tsconfig: fileURLToPath(new URL('../tsconfig.json', import.meta.url)) })
const { InvalidRequest } = await import('./validation.ts')
const functions = await import(workerData)

parentPort.on('message', async ({ name, args, answer }) => {
  const outcome = await Promise.resolve()
    .then(() => functions[name](...args))
    .then(value => ({ value }), error => error instanceof InvalidRequest ? { refusal: error.message } : { error })
  answer.postMessage(outcome)
  answer.close()
})
