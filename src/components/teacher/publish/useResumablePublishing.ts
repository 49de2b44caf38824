/**
 * Publishes a homework. A homework that is repeated every day or week needs one request for each day. After a failure,
 * the next attempt continues with the remaining days. Each attempt has these steps:
 *
 * 1. If the last attempt ended without a reply, `resolveUnansweredRequest` finds out whether that day was published.
 * 2. If the homework is new or was changed, `selectRequests` returns the requests to send. If some days of the old
 *    version were published, a dialog asks whether to publish these days again.
 * 3. `generateQuestionsOfLaterDays` gives each day its own questions.
 * 4. `sendRemainingRequests` publishes one day after the other. If a reply is lost, `checkUnansweredRequest` looks for
 *    this day in the published homework. If it is there, the next day follows.
 */
import type { Ref, ShallowRef } from 'vue'
import type { TaskRow } from '@/config/exercise'
import type { HomeworkPublishBody } from '@/config/service'
import type { HomeworkPlan } from '@/utils/homework/publishRequests'
import { cloneDeep, isEqual } from 'es-toolkit'
import { ref, shallowRef, triggerRef } from 'vue'
import { teacher } from '@/api'
import { useGuard } from '@/composables/useGuard'
import { useLifetime } from '@/composables/useLifetime'
import { runInBackground } from '@/utils/backgroundWork'
import { createPublishRequests, formatHomeworkDays, getRemainingRequests, hasSameContent, toPublishRequestFields } from '@/utils/homework/publishRequests'
import { confirm, toast } from '@/utils/notice'
import { ServiceError, showRequestError } from '@/utils/request'
import { createUniqueId } from '@/utils/uniqueId'

type PublishRequest = HomeworkPublishBody

/**
 * A homework that isn't completely published yet. This object is also stored on the device, so its fields can't be
 * renamed. For example, these are its values if the second of three replies is lost:
 *
 * | Event                                       | `left`        | `arrived` | `isUnheard` |
 * |---------------------------------------------|---------------|-----------|-------------|
 * | The request for Monday is sent.             | Mon, Tue, Wed |           | true        |
 * | The service confirms Monday.                | Tue, Wed      | Mon       | false       |
 * | The request for Tuesday gets no reply.      | Tue, Wed      | Mon       | true        |
 * | Tuesday is found in the published homework. | Wed           | Mon, Tue  | false       |
 */
interface UnfinishedHomework {
  plan: HomeworkPlan
  /** Requests that still have to be sent or confirmed. */
  left: PublishRequest[]
  /** Requests that the service has published, also those of an older version of this homework. */
  arrived: PublishRequest[]
  /** Number of tasks that already have new questions, counted over all days after the first. */
  made: number
  /** True if the first request in `left` was sent, but has no reply yet. The service may have published that day. */
  isUnheard: boolean
}

/** "unknown" if the published homework can't be loaded, or if the teacher cancels with the back button. */
type CheckResult = 'published' | 'not published' | 'unknown'

/** Sorts the student ids, so that the order in which the teacher selected the students doesn't count as a change. */
const sortStudentIds = (plan: HomeworkPlan) => ({ ...plan, target_student: { ...plan.target_student, student: [...plan.target_student.student].sort() } })

const isSamePlan = (plan: HomeworkPlan, otherPlan: HomeworkPlan) => isEqual(sortStudentIds(plan), sortStudentIds(otherPlan))

/** `publishedRequests` are the published requests of an older version of this homework. */
function createUnfinishedHomework(plan: HomeworkPlan, requests: PublishRequest[], publishedRequests: PublishRequest[]): UnfinishedHomework {
  // Copy the task lists, because each day gets its own questions later.
  const remainingRequests = requests.map(request => ({ ...request, message_id: createUniqueId(), selected_task_list: [...request.selected_task_list] }))
  return { plan, left: remainingRequests, arrived: publishedRequests, made: 0, isUnheard: false }
}

interface PublishFunctions {
  /** Replaces the questions of a task. */
  generateQuestions: (task: TaskRow) => Promise<void>
  sendRequest: (request: PublishRequest) => Promise<unknown>
}

interface ResumablePublishing {
  unfinishedHomework: ShallowRef<UnfinishedHomework | undefined>
  progressText: Ref<string>
  publish: (plan: HomeworkPlan) => Promise<boolean>
}

export function useResumablePublishing({ generateQuestions, sendRequest }: PublishFunctions): ResumablePublishing {
  const life = useLifetime()
  /** Ignores further taps on the publish button until all requests and confirm dialogs are finished. */
  const publishGuard = useGuard()
  /** Blocks the screen while requests are sent, but not while a confirm dialog is open. */
  const requestGuard = useGuard()
  /** Progress for the teacher, such as "day 2 of 5". Empty if nothing is being published or there is only one day. */
  const progressText = ref('')
  /** Its watchers run before each request and after each reply, so that the caller can store the latest state. */
  const unfinishedHomework = shallowRef<UnfinishedHomework>()
  /** All requests that were published since the screen was opened, also those of earlier homework. */
  const publishedOnThisScreen: PublishRequest[] = []

  function setReplyMissing(homework: UnfinishedHomework, isReplyMissing: boolean) {
    homework.isUnheard = isReplyMissing
    triggerRef(unfinishedHomework)
  }

  function markFirstRequestAsPublished(homework: UnfinishedHomework) {
    const request = homework.left.shift()!
    homework.arrived.push(request)
    publishedOnThisScreen.push(request)
    setReplyMissing(homework, false)
  }

  /**
   * Returns whether the service has published this request. The teacher may have published the same homework before. So
   * this function checks whether the service has more homework with this content than it has confirmed.
   */
  async function isPublished(request: PublishRequest): Promise<boolean> {
    const { title, start_time, end_time } = request
    // The first page is enough, because the service returns the latest homework first.
    const { list } = await runInBackground(() => teacher.homeworkList({ page: 1, limit: 100 }))
    const similarHomework = list.data.filter(work => work.title === title && work.start_time === start_time && work.end_time === end_time)
    const details = await Promise.all(similarHomework.map(({ id }) => runInBackground(() => teacher.homeworkDetail({ id: String(id) }))))
    const countOnService = details.filter(work => hasSameContent(request, toPublishRequestFields(work))).length
    const confirmedCount = publishedOnThisScreen.filter(other => hasSameContent(request, other)).length
    return countOnService > confirmedCount
  }

  /** Checks whether the request without a reply was published. If so, marks it as published. */
  async function checkUnansweredRequest(homework: UnfinishedHomework): Promise<CheckResult> {
    let isFound: boolean | undefined
    await requestGuard(async checkLife => isFound = await checkLife.unlessEnded(isPublished(homework.left[0]!)), { isCancellable: true })
    if (isFound === undefined)
      return 'unknown'
    if (!isFound)
      return 'not published'
    markFirstRequestAsPublished(homework)
    return 'published'
  }

  /**
   * Finds out whether the request without a reply was published, before other requests are sent. If this is impossible,
   * asks the teacher whether to publish this day again. Returns false if the teacher wants to try later.
   */
  async function resolveUnansweredRequest(homework: UnfinishedHomework): Promise<boolean> {
    const days = formatHomeworkDays(homework.left.slice(0, 1))
    const result = await checkUnansweredRequest(homework)
    const canContinue = result !== 'unknown'
      || !!await confirm(`没有收到回复，也读不到作业列表，不知道${days}的作业是否已经布置。再布置一次，学生可能会收到两份。`, { title: '提示', ok: '再布置一次', cancel: '稍后再试' })
    setReplyMissing(homework, !canContinue)
    return canContinue
  }

  /**
   * Returns the requests for a new or changed homework. If some days of the old version are already published, asks the
   * teacher whether to publish them again. Returns undefined if the teacher closes the dialog without an answer.
   */
  async function selectRequests(plan: HomeworkPlan, publishedRequests: PublishRequest[]): Promise<PublishRequest[] | undefined> {
    const allRequests = createPublishRequests(plan)
    if (!publishedRequests.length)
      return allRequests
    const remainingRequests = getRemainingRequests(allRequests, publishedRequests)
    const keepsOldVersion = await confirm(`${formatHomeworkDays(publishedRequests)}的作业已经按修改前的内容布置。全部重新布置，学生会多收到一份。`, { title: '提示', ok: remainingRequests.length ? '只布置其余' : '保留原来的', cancel: '全部重新布置' })
    if (keepsOldVersion === undefined)
      return undefined
    return keepsOldVersion ? remainingRequests : allRequests
  }

  function showProgress(activity: string, dayIndex: number, dayCount: number) {
    progressText.value = dayCount > 1 ? `正在${activity}第 ${dayIndex + 1} 天，共 ${dayCount} 天` : ''
  }

  /** Generates new questions for every day except the first, which gets the questions that the teacher has seen. */
  async function generateQuestionsOfLaterDays(homework: UnfinishedHomework) {
    const [firstPeriod] = homework.plan.times
    const tasksOfLaterDays: { dayIndex: number, tasks: TaskRow[], taskIndex: number }[] = []
    for (const [dayIndex, { start_time, selected_task_list: tasks }] of homework.left.entries()) {
      if (start_time !== firstPeriod!.start_time)
        tasksOfLaterDays.push(...tasks.map((_, taskIndex) => ({ dayIndex, tasks, taskIndex })))
    }
    // An earlier attempt may already have generated the questions of the first of these tasks.
    const tasksWithOldQuestions = tasksOfLaterDays.slice(homework.made)
    for (const { dayIndex, tasks, taskIndex } of tasksWithOldQuestions) {
      showProgress('准备', dayIndex, homework.left.length)
      // All days share the task object. Copy the task, so that the questions of the other days don't change.
      const task = cloneDeep(tasks[taskIndex]!)
      await life.unlessEnded(generateQuestions(task))
      tasks[taskIndex] = task
      homework.made++
    }
  }

  async function sendRemainingRequests(homework: UnfinishedHomework) {
    // Generate all questions before the first request. Otherwise, a failure could leave the homework half published.
    await generateQuestionsOfLaterDays(homework)
    const dayCount = homework.left.length
    while (homework.left.length) {
      showProgress('布置', dayCount - homework.left.length, dayCount)
      setReplyMissing(homework, true)
      await life.unlessEnded(sendRequest(homework.left[0]!)).catch((error) => {
        setReplyMissing(homework, error instanceof ServiceError && error.mayHaveSucceeded)
        throw error
      })
      markFirstRequestAsPublished(homework)
    }
  }

  function showFailure(homework: UnfinishedHomework, error: unknown) {
    showRequestError(error, '发布失败，请稍后再试！')
    // Name the published days, because they stay published even if the teacher leaves the screen now.
    if (homework.arrived.length)
      toast('warning', `${formatHomeworkDays(homework.arrived)}的作业已经布置，再点“确认布置”会布置其余的`)
  }

  /** Sends all remaining requests. Returns false after a failure, and shows the reason. */
  async function finishPublishing(homework: UnfinishedHomework): Promise<boolean> {
    // `requestGuard` returns only whether the requests have succeeded. Keep the error for `showFailure`.
    let lastError: unknown
    const sendRemaining = () => sendRemainingRequests(homework).catch((error) => {
      lastError = error
      // Close the message about the network connection, because `showFailure` shows another message.
      if (error instanceof ServiceError && (error.mayHaveSucceeded || !navigator.onLine))
        void error.closeMessage()
      throw error
    })
    let isSent = await requestGuard(sendRemaining)
    // If only the reply was lost, continue with the next day. If the service doesn't have this homework yet, stop,
    // because the request may still arrive.
    while (!isSent && homework.isUnheard && await checkUnansweredRequest(homework) === 'published')
      isSent = await requestGuard(sendRemaining)

    progressText.value = ''
    if (isSent)
      unfinishedHomework.value = undefined
    else
      showFailure(homework, lastError)
    return isSent
  }

  async function publishOrContinue(plan: HomeworkPlan): Promise<boolean> {
    if (unfinishedHomework.value?.isUnheard && !await resolveUnansweredRequest(unfinishedHomework.value))
      return false
    // Continue with the unfinished homework, unless the teacher has changed something in the meantime.
    if (!unfinishedHomework.value || !isSamePlan(unfinishedHomework.value.plan, plan)) {
      const publishedRequests = unfinishedHomework.value?.arrived ?? []
      const requests = await selectRequests(plan, publishedRequests)
      if (!requests)
        return false
      unfinishedHomework.value = createUnfinishedHomework(plan, requests, publishedRequests)
    }
    return finishPublishing(unfinishedHomework.value)
  }

  /** Publishes a homework, or continues after a failure. Returns true if the service has confirmed every day. */
  async function publish(plan: HomeworkPlan): Promise<boolean> {
    let isSent = false
    await publishGuard(async () => isSent = await publishOrContinue(plan), { hasOverlay: false })
    return isSent
  }

  return { unfinishedHomework, progressText, publish }
}
