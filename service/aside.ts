/** What takes long is done in a thread of its own, where it holds up nobody else. */
import { MessageChannel, Worker } from 'node:worker_threads'
import { Refusal } from './check'

/** The outcome of a call, as it travels between the threads. */
export interface Outcome { value?: unknown, refusal?: string, error?: unknown }

type Functions = Record<string, (...args: any[]) => unknown>

/** The functions of a module, which one thread runs one after another. It begins with the first call. */
export function aside<Module extends Functions>(module: URL) {
  let thread: Worker | undefined

  function begin() {
    const begun = new Worker(new URL('./asideThread.js', import.meta.url), { workerData: module.href })
    begun.once('error', error => console.error(module.href, error))
    begun.once('exit', () => thread = undefined)
    begun.unref()
    return begun
  }

  return async <Name extends keyof Module>(name: Name, ...args: Parameters<Module[Name]>): Promise<Awaited<ReturnType<Module[Name]>>> => {
    const { port1: here, port2: there } = new MessageChannel()
    const { value, refusal, error } = await new Promise<Outcome>((resolve, reject) => {
      here.once('message', resolve)
      here.once('close', () => reject(new Error(`${module.href} has ended in the middle of ${String(name)}`)))
      thread ??= begin()
      thread.postMessage({ name, args, answer: there }, [there])
    })
    here.close()
    if (refusal || error)
      throw refusal ? new Refusal(refusal) : error
    return value as Awaited<ReturnType<Module[Name]>>
  }
}
