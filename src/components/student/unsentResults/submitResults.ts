/** Submits results to the service, and finds out which results the service already has. */
import type { ResultTarget, StoredResult } from './storedResult'
import type { AttemptMetadata, HomeworkDetail, StudentSubHomework } from '@/config/service'
import { sumBy } from 'es-toolkit'
import { student } from '@/api'
import { fetchAllStages } from '@/api/stages'
import { useStore } from '@/store'
import { ChangeSender } from '@/utils/changeSender'
import { toast } from '@/utils/notice'
import { calculateStars } from '@/utils/practice/stageStars'
import { getServiceTime } from '@/utils/serviceTime'
import { isResultStored, removeStoredResult, storeResult } from './resultStorage'
import { isAlreadySubmitted } from './storedResult'

/** Called with all submissions of a homework that the service has. */
export type SubmissionsCallback = (submissions: StudentSubHomework[]) => void

/**
 * Returns whether every task of a homework has a result. `doneField` is the field `done` of the homework: a number from
 * this service, but a text or a boolean from other versions of the service.
 */
export const isHomeworkComplete = (doneField: unknown): boolean => typeof doneField === 'number' ? doneField !== 0 : doneField === true || doneField === '1'

const noDurationMessage = '获取作业总时长失败！'

/** Returns the fields with which the service detects results that are sent twice, and calculates their end time. */
function createAttemptMetadata({ id, device, number, ended }: StoredResult): AttemptMetadata {
  return { run_id: id, run_device: device, run_number: number, ended_ago: Math.max(0, Math.floor((getServiceTime() - ended) / 1000)) }
}

/** Asks the service whether every task of a homework has a result. Returns false if the request fails. */
export async function fetchIsHomeworkComplete(homeworkId: number, onSubmissionsLoaded: SubmissionsCallback): Promise<boolean> {
  try {
    const { studentSubHomework, done } = await student.getStudentHomework({ id: homeworkId })
    onSubmissionsLoaded(studentSubHomework)
    return isHomeworkComplete(done)
  }
  catch {
    toast('error', noDurationMessage)
    return false
  }
}

/** Loads a homework with its submissions. If this fails, returns undefined, or throws an error if it is required. */
async function fetchHomework(homeworkId: number, isRequired: boolean): Promise<HomeworkDetail | undefined> {
  try {
    return await student.getStudentHomework({ id: homeworkId })
  }
  catch (error) {
    // If the session has expired, the results can't be submitted either.
    if (isRequired || !useStore().token)
      throw error
  }
}

/**
 * Submits results of one homework. Returns whether every task of the homework has a result now. Calls
 * `onSubmissionsLoaded` before it sends the first result.
 */
export async function submitHomeworkResults(homeworkId: number, results: StoredResult[], onSubmissionsLoaded?: SubmissionsCallback): Promise<boolean> {
  // These results were sent before. The service may have received them, although the reply was lost.
  const resultsSentBefore = results.filter(({ tried }) => tried)
  const mustCheckSubmissions = resultsSentBefore.length > 0
  const homework = onSubmissionsLoaded || mustCheckSubmissions ? await fetchHomework(homeworkId, mustCheckSubmissions) : undefined
  const submissions = homework ? homework.studentSubHomework : []
  const receivedResults = resultsSentBefore.filter(result => isAlreadySubmitted(result, submissions))
  receivedResults.forEach(removeStoredResult)
  onSubmissionsLoaded?.(submissions)

  let isEveryTaskDone = receivedResults.length === results.length && isHomeworkComplete(homework?.done)
  for (const result of results) {
    // The service already has this result, or a later attempt has replaced it.
    if (!isResultStored(result))
      continue
    storeResult({ ...result, tried: getServiceTime() })
    const done = await submitTask(homeworkId, result)
    if (isHomeworkComplete(done))
      isEveryTaskDone = true
    removeStoredResult(result)
  }
  // Shown only after the submission, because a failed submission is more important than a missing duration.
  if (onSubmissionsLoaded && !homework)
    toast('error', noDurationMessage)
  return isEveryTaskDone
}

/** Submits one task. Returns the field `done` of the homework. */
async function submitTask(homeworkId: number, result: StoredResult): Promise<unknown> {
  const { target, drills: [drill] } = result
  const { correct_count, incorrect_count, ...otherFields } = drill!
  let done: unknown
  async function sendResult() {
    const reply = await student.postStudentHomework({
      ...otherFields,
      ...createAttemptMetadata(result),
      correct_count: `${correct_count}`,
      incorrect_count: `${incorrect_count}`,
      sub_homework_id: `${'task' in target && target.task}`,
      student_homework_id: `${homeworkId}`,
    })
    done = reply.done
  }
  async function checkIfReceived() {
    const homework = await student.getStudentHomework({ id: homeworkId })
    done = homework.done
    return isAlreadySubmitted(result, homework.studentSubHomework)
  }
  // A new sender doesn't know whether the result was sent before, so it checks the service only after a lost reply.
  // `submitHomeworkResults` has already checked the results that were sent before.
  await new ChangeSender().sendOnce(sendResult, { changeId: result.id, checkWasMade: checkIfReceived })
  return done
}

/**
 * Submits the result of a sub-stage, with the stars that the child has earned.
 *
 * The service returns its attempts without ids. So if a reply was lost, this function counts the attempts with the same
 * number of stars. If there are more than before, the service has received the result.
 */
export async function submitSubStageResult(stageId: number, subStageId: number, result: StoredResult): Promise<void> {
  const { drills, earlierRuns } = result
  const rightCount = sumBy(drills, drill => drill.correct_count)
  const wrongCount = sumBy(drills, drill => drill.incorrect_count)
  const star = calculateStars(rightCount, wrongCount, (await student.getStarRange()).through_star)
  const attemptCount = await countAttempts(stageId, subStageId, star)
  const wasReceivedBefore = attemptCount > (earlierRuns ?? attemptCount)
  if (!wasReceivedBefore) {
    storeResult({ ...result, earlierRuns: attemptCount, tried: getServiceTime() })
    const sendResult = () => student.sumbitStudentThrough({
      ...createAttemptMetadata(result),
      through_id: stageId,
      sub_through_id: subStageId,
      correct_count: rightCount,
      incorrect_count: wrongCount,
      duration: sumBy(drills, drill => drill.duration),
      star,
      student_through_content: drills.map(drill => drill.student_homework_content),
    })
    const checkIfReceived = async () => await countAttempts(stageId, subStageId, star) > attemptCount
    // A new sender doesn't know whether the result was sent before, so it checks the service only after a lost reply.
    // `wasReceivedBefore` has already checked a result that was sent before.
    await new ChangeSender().sendOnce(sendResult, { changeId: result.id, checkWasMade: checkIfReceived })
  }
  removeStoredResult(result)
}

/** Returns how many attempts at a sub-stage with this number of stars the service has. */
async function countAttempts(stageId: number, subStageId: number, star: number): Promise<number> {
  const stages = await fetchAllStages()
  const attempts = stages.flatMap(({ studentThrough }) => studentThrough)
  return attempts.filter(attempt => attempt.through_id === stageId && attempt.sub_through_id === subStageId && attempt.star === star).length
}

/**
 * Asks the service whether a homework or sub-stage still exists, so that results can be submitted. Past homework also
 * accepts results.
 */
export async function checkIfHomeworkOrStageExists(target: ResultTarget | { homework: number }): Promise<boolean> {
  if ('stage' in target) {
    const stages = await fetchAllStages()
    return stages.some(stage => stage.id === target.stage && stage.subThrough.some(subStage => subStage.id === target.subStage))
  }
  for (const expired of [0, 1] as const) {
    for (let page = 1, pageCount = 1; page <= pageCount; page++) {
      const { list } = await student.getStudentHomeworks({ expired, page, limit: 100 })
      if (list.data.some(({ id }) => id === target.homework))
        return true
      pageCount = Math.ceil(list.total / list.per_page)
    }
  }
  return false
}
