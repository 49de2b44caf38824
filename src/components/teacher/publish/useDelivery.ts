/**
 * Sends a homework out, a message for each of its days. After a failure the next try goes on from there; and if the
 * homework was changed meanwhile, its teacher says what is to become of the days that have arrived.
 */
import type { TaskRow } from '@/config/exercise'
import type { HomeworkPublishBody } from '@/config/service'
import type { Plan } from '@/utils/homework/delivery'
import { cloneDeep, isEqual } from 'es-toolkit'
import { ref, shallowRef, triggerRef } from 'vue'
import { teacher } from '@/api'
import { useGuard } from '@/composables/useGuard'
import { useLifetime } from '@/composables/useLifetime'
import { contentOf, daysOf, isOf, messagesOf, stillLeft } from '@/utils/homework/delivery'
import { newId } from '@/utils/newId'
import { confirm, toast } from '@/utils/notice'
import { Refusal, tellFailure } from '@/utils/request'
import { unasked } from '@/utils/unasked'

type Message = HomeworkPublishBody

/** A plan on its way until all of it has arrived. */
interface Delivery {
  plan: Plan
  left: Message[]
  arrived: Message[]
  /** Sets of questions made so far, day by day. */
  made: number
  /** The first that is left went out, and no word came back. */
  isUnheard: boolean
}

/** Ticked in another order, the children are the same. */
const sorted = (plan: Plan) => ({ ...plan, target_student: { ...plan.target_student, student: [...plan.target_student.student].sort() } })

interface Means {
  /** Gives a task new questions. */
  makeQuestions: (task: TaskRow) => Promise<void>
  send: (message: Message) => Promise<unknown>
}

export function useDelivery({ makeQuestions, send }: Means) {
  const life = useLifetime()
  /** From the tap to the last reply, with the questions to the teacher between. */
  const whole = useGuard()
  const guard = useGuard()
  /** How far it is, where that takes a while. */
  const progress = ref('')
  /** It tells of each day that goes out or is answered, so that it can be kept as it stands. */
  const current = shallowRef<Delivery>()
  /** All that this teacher has given since the wizard was opened. */
  const given: Message[] = []

  function note(delivery: Delivery, isUnheard: boolean) {
    delivery.isUnheard = isUnheard
    triggerRef(current)
  }

  function tick(delivery: Delivery) {
    const message = delivery.left.shift()!
    delivery.arrived.push(message)
    given.push(message)
    note(delivery, false)
  }

  /** Whether the service holds it. Another one that was given before may be just like it. */
  async function isThere(message: Message) {
    const { title, start_time, end_time } = message
    // The latest homework stands first.
    const { list } = await unasked(() => teacher.homeworkList({ page: 1, limit: 100 }))
    const alike = list.data.filter(work => work.title === title && work.start_time === start_time && work.end_time === end_time)
    const held = await Promise.all(alike.map(({ id }) => unasked(() => teacher.homeworkDetail({ id: String(id) }))))
    return held.filter(work => isOf(message, contentOf(work))).length > given.filter(other => isOf(message, other)).length
  }

  /** Whether the message that is unheard has arrived; nothing when that can't be read, or the teacher can't wait for it. */
  async function look(delivery: Delivery) {
    let isFound: boolean | undefined
    await guard(async mine => isFound = await mine.of(isThere(delivery.left[0]!)), { recallable: true })
    if (isFound)
      tick(delivery)
    return isFound
  }

  /** Finds out what became of it before anything else is sent. Gives whether the teacher wants to go on. */
  async function clearUp(delivery: Delivery) {
    const days = daysOf(delivery.left.slice(0, 1))
    const goesOn = await look(delivery) !== undefined
      || !!await confirm(`没有收到回复，也读不到作业列表，不知道${days}的作业是否已经布置。再布置一次，学生可能会收到两份。`, { title: '提示', ok: '再布置一次', cancel: '稍后再试' })
    note(delivery, !goesOn)
    return goesOn
  }

  /** What goes out of a plan: all of it, unless the teacher leaves out what has arrived of the one before. */
  async function choose(plan: Plan, arrived: Message[]) {
    const all = messagesOf(plan)
    if (!arrived.length)
      return all
    const left = stillLeft(all, arrived)
    const keeps = await confirm(`${daysOf(arrived)}的作业已经按修改前的内容布置。全部重新布置，学生会多收到一份。`, { title: '提示', ok: left.length ? '只布置其余' : '保留原来的', cancel: '全部重新布置' })
    return keeps === undefined ? undefined : keeps ? left : all
  }

  function tell(what: string, at: number, days: number) {
    progress.value = days > 1 ? `正在${what}第 ${at + 1} 天，共 ${days} 天` : ''
  }

  /** The first day has the questions that were seen, every other day new ones. */
  async function prepare(delivery: Delivery) {
    const { plan: { times: [first] }, left } = delivery
    const sets = left.flatMap(({ start_time, selected_task_list: tasks }, day) =>
      start_time === first!.start_time ? [] : tasks.map((_, at) => ({ day, tasks, at })))
    for (const { day, tasks, at } of sets.slice(delivery.made)) {
      tell('准备', day, left.length)
      // New questions change a task, and may leave a mark in its settings.
      const task = cloneDeep(tasks[at]!)
      await life.of(makeQuestions(task))
      tasks[at] = task
      delivery.made++
    }
  }

  async function sendAll(delivery: Delivery) {
    // All questions are there before the first message goes out.
    await prepare(delivery)
    const days = delivery.left.length
    while (delivery.left.length) {
      tell('布置', days - delivery.left.length, days)
      note(delivery, true)
      await life.of(send(delivery.left[0]!)).catch((error) => {
        note(delivery, error instanceof Refusal && error.lost)
        throw error
      })
      tick(delivery)
    }
  }

  async function deliver(plan: Plan) {
    if (current.value?.isUnheard && !await clearUp(current.value))
      return false
    if (!current.value || !isEqual(sorted(current.value.plan), sorted(plan))) {
      const arrived = current.value?.arrived ?? []
      const messages = await choose(plan, arrived)
      if (!messages)
        return false
      const left = messages.map(message => ({ ...message, message_id: newId(), selected_task_list: [...message.selected_task_list] }))
      current.value = { plan, left, arrived, made: 0, isUnheard: false }
    }
    const delivery = current.value
    let sent: boolean
    let failure: unknown
    const sendRest = () => sendAll(delivery).catch((error) => {
      failure = error
      // What the homework's failure says is enough.
      if (error instanceof Refusal && (error.lost || !navigator.onLine))
        void error.takeBack()
      throw error
    })
    // What isn't there yet may still be on its way.
    do sent = await guard(sendRest)
    while (!sent && delivery.isUnheard && await look(delivery))
    progress.value = ''
    if (sent) {
      current.value = undefined
      return true
    }
    tellFailure(failure, '发布失败，请稍后再试！')
    // Whoever leaves now should know what stays.
    if (delivery.arrived.length)
      toast('warning', `${daysOf(delivery.arrived)}的作业已经布置，再点“确认布置”会布置其余的`)
    return false
  }

  /** Tells whether the service has confirmed all of it. */
  async function publish(plan: Plan) {
    let sent = false
    await whole(async () => sent = await deliver(plan), { overlay: false })
    return sent
  }

  return { current, progress, publish }
}
