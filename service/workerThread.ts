/** Runs slow functions in a worker thread, so that they don't block the service for other users. */
import { MessageChannel, Worker } from 'node:worker_threads'
import { InvalidRequest } from './validation'

/** Reply of the worker thread. `refusal` is an error message for the user, and `error` is any other error. */
interface WorkerReply { value?: unknown, refusal?: string, error?: unknown }

type ModuleFunctions = Record<string, (...args: any[]) => unknown>

/** Calls a function of the module in the worker thread. */
type CallInWorker<Module extends ModuleFunctions> = <FunctionName extends keyof Module>(functionName: FunctionName, ...args: Parameters<Module[FunctionName]>) => Promise<Awaited<ReturnType<Module[FunctionName]>>>

/**
 * Returns a function that calls the functions of a module in a worker thread. All calls share one thread, which starts
 * with the first call.
 */
export function loadModuleInWorker<Module extends ModuleFunctions>(moduleUrl: URL): CallInWorker<Module> {
  let worker: Worker | undefined

  function startWorker() {
    const newWorker = new Worker(new URL('./workerThreadScript.js', import.meta.url), { workerData: moduleUrl.href })
    newWorker.once('error', error => console.error(moduleUrl.href, error))
    newWorker.once('exit', () => worker = undefined)
    newWorker.unref()
    return newWorker
  }

  return async <FunctionName extends keyof Module>(functionName: FunctionName, ...args: Parameters<Module[FunctionName]>): Promise<Awaited<ReturnType<Module[FunctionName]>>> => {
    const { port1: receivingPort, port2: sendingPort } = new MessageChannel()
    const { value, refusal: errorMessage, error } = await new Promise<WorkerReply>((resolve, reject) => {
      receivingPort.once('message', resolve)
      receivingPort.once('close', () => reject(new Error(`${moduleUrl.href} has ended in the middle of ${String(functionName)}`)))
      worker ??= startWorker()
      worker.postMessage({ name: functionName, args, answer: sendingPort }, [sendingPort])
    })
    receivingPort.close()
    if (errorMessage || error)
      throw errorMessage ? new InvalidRequest(errorMessage) : error
    return value as Awaited<ReturnType<Module[FunctionName]>>
  }
}
