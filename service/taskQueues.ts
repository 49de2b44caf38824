/** The last task of each queue that isn't empty. */
const lastTasks = new Map<string, Promise<unknown>>()

/**
 * Runs a task as soon as all earlier tasks of the same queue have ended, even if some of them have failed. Different
 * queues don't wait for each other.
 */
export async function runInQueue<Result>(queueName: string, task: () => Promise<Result>): Promise<Result> {
  const previousTask = lastTasks.get(queueName) ?? Promise.resolve()
  const currentTask = previousTask.then(task, task)
  lastTasks.set(queueName, currentTask)
  try {
    return await currentTask
  }
  finally {
    if (lastTasks.get(queueName) === currentTask)
      lastTasks.delete(queueName)
  }
}
