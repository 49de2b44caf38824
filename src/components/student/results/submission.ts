/** Submits results to the service, and finds out which results the service already has. */
import type { Result, Target } from './rules'
import type { RunMark, StudentSubHomework } from '@/config/service'
import { sumBy } from 'es-toolkit'
import { student } from '@/api'
import { fetchStages } from '@/api/stages'
import { useStore } from '@/store'
import { Changes } from '@/utils/changes'
import { toast } from '@/utils/notice'
import { starsFor } from '@/utils/practice/stars'
import { now } from '@/utils/serviceTime'
import { isThere } from './rules'
import { isWaiting, put, remove } from './shelf'

/** Callback that gets all earlier submissions of a homework. */
export type Hear = (submissions: StudentSubHomework[]) => void

/** Converts the field `done` of a homework, which is 1, "1" or true if every task of the homework has a result. */
export const isComplete = (done: unknown): boolean => typeof done === 'number' ? done !== 0 : done === true || done === '1'

const noDurationMessage = '获取作业总时长失败！'

/** Returns the fields with which the service detects a result that is sent twice, and calculates its time. */
function createAttemptFields({ id, device, number, ended }: Result): RunMark {
  return { run_id: id, run_device: device, run_number: number, ended_ago: Math.max(0, Math.floor((now() - ended) / 1000)) }
}

/** Asks the service whether every task of a homework has a result. Returns false if the request fails. */
export async function isFinished(homeworkId: number, onSubmissionsLoaded: Hear): Promise<boolean> {
  try {
    const { studentSubHomework, done } = await student.getStudentHomework({ id: homeworkId })
    onSubmissionsLoaded(studentSubHomework)
    return isComplete(done)
  }
  catch {
    toast('error', noDurationMessage)
    return false
  }
}

/**
 * Submits results of one homework. Returns whether every task of the homework has a result now. Calls
 * `onSubmissionsLoaded` before it sends the first result.
 */
export async function toHomework(homeworkId: number, results: Result[], onSubmissionsLoaded?: Hear): Promise<boolean> {
  // These results were sent before. The service may have received them, although the reply was lost.
  const resultsSentBefore = results.filter(({ tried }) => tried)
  const homework = (onSubmissionsLoaded || resultsSentBefore.length) && await student.getStudentHomework({ id: homeworkId }).catch((error) => {
    if (resultsSentBefore.length || !useStore().token)
      throw error
  })
  const { studentSubHomework: submissions, done } = homework || { studentSubHomework: [], done: 0 }
  const receivedResults = resultsSentBefore.filter(result => isThere(result, submissions))
  receivedResults.forEach(remove)
  onSubmissionsLoaded?.(submissions)

  let isEveryTaskDone = receivedResults.length === results.length && isComplete(done)
  for (const result of results) {
    // The service already has this result, or a later attempt has replaced it.
    if (!isWaiting(result))
      continue
    put({ ...result, tried: now() })
    isEveryTaskDone = isComplete(await submitTask(homeworkId, result)) || isEveryTaskDone
    remove(result)
  }
  // Shown only after the submission, because a failed submission is more important than a missing duration.
  if (onSubmissionsLoaded && !homework)
    toast('error', noDurationMessage)
  return isEveryTaskDone
}

/** Submits one task. Returns the field `done` of the homework. */
async function submitTask(homeworkId: number, result: Result) {
  const { target, drills: [drill] } = result
  const { correct_count, incorrect_count, ...otherFields } = drill!
  let reply: { done?: unknown } = {}
  const sendResult = async () => reply = await student.postStudentHomework({
    ...otherFields,
    ...createAttemptFields(result),
    correct_count: `${correct_count}`,
    incorrect_count: `${incorrect_count}`,
    sub_homework_id: `${'task' in target && target.task}`,
    student_homework_id: `${homeworkId}`,
  })
  async function hasServiceResult() {
    const homework = await student.getStudentHomework({ id: homeworkId })
    reply = homework
    return isThere(result, homework.studentSubHomework)
  }
  await new Changes().make(sendResult, { of: result.id, found: hasServiceResult })
  return reply.done
}

/**
 * Submits the result of a sub-stage, with the stars that the child has earned.
 *
 * The service returns its attempts without ids. So if a reply was lost, this function counts the attempts with the same
 * number of stars. If there are more than before, the service has received the result.
 */
export async function toStage(stageId: number, subStageId: number, result: Result): Promise<void> {
  const { drills, earlierRuns } = result
  const rightCount = sumBy(drills, drill => drill.correct_count)
  const wrongCount = sumBy(drills, drill => drill.incorrect_count)
  const star = starsFor(rightCount, wrongCount, (await student.getStarRange()).through_star)
  const countAttempts = async () => (await fetchStages()).flatMap(({ studentThrough }) => studentThrough).filter(attempt => attempt.through_id === stageId && attempt.sub_through_id === subStageId && attempt.star === star).length
  const attemptCount = await countAttempts()
  if (attemptCount <= (earlierRuns ?? attemptCount)) {
    put({ ...result, earlierRuns: attemptCount, tried: now() })
    const sendResult = () => student.sumbitStudentThrough({
      ...createAttemptFields(result),
      through_id: stageId,
      sub_through_id: subStageId,
      correct_count: rightCount,
      incorrect_count: wrongCount,
      duration: sumBy(drills, drill => drill.duration),
      star,
      student_through_content: drills.map(drill => drill.student_homework_content),
    })
    await new Changes().make(sendResult, { of: result.id, found: async () => await countAttempts() > attemptCount })
  }
  remove(result)
}

/**
 * Asks the service whether a homework or sub-stage still exists, so that results can be submitted. Past homework also
 * accepts results.
 */
export async function isListed(target: Target | { homework: number }): Promise<boolean> {
  if ('stage' in target)
    return (await fetchStages()).some(({ id, subThrough }) => id === target.stage && subThrough.some(({ id }) => id === target.subStage))
  for (const expired of [0, 1] as const) {
    for (let page = 1, pageCount = 1; page <= pageCount; page++) {
      const { data, total, per_page } = (await student.getStudentHomeworks({ expired, page, limit: 100 })).list
      if (data.some(({ id }) => id === target.homework))
        return true
      pageCount = Math.ceil(total / per_page)
    }
  }
  return false
}
