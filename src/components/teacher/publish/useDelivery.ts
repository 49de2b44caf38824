/**
 * Sends a homework out, a message for each of its days. After a failure the next try sends what hasn't arrived; and if
 * the homework was changed meanwhile, its teacher says what is to become of the days that have.
 */
import type { TaskRow } from '@/config/exercise'
import type { HomeworkPublishBody } from '@/config/service'
import type { Trace } from '@/utils/changes'
import type { Plan } from '@/utils/homework/delivery'
import { cloneDeep, isEqual } from 'es-toolkit'
import { ref } from 'vue'
import { teacher } from '@/api'
import { useGuard } from '@/composables/useGuard'
import { useLifetime } from '@/composables/useLifetime'
import { Changes } from '@/utils/changes'
import { contentOf, daysOf, isOf, messagesOf, stillLeft } from '@/utils/homework/delivery'
import { confirm, toast } from '@/utils/notice'

type Message = HomeworkPublishBody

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
  const changes = new Changes()
  /** How far it is, where that takes a while. */
  const progress = ref('')

  /** What is on its way until all of it has arrived. */
  let current: { plan: Plan, left: Message[], arrived: Message[], earlier: Set<number> } | undefined
  const tick = () => void current!.arrived.push(current!.left.shift()!)

  /** Homework that comes now will be among these, and first. */
  const latest = async () => (await teacher.homeworkList({ page: 1, limit: 100 })).list.data

  /** Homework that was there before may be just like it. */
  const traceOf = (message: Message): Trace => ({
    of: message.start_time,
    async found() {
      const { earlier } = current!
      const coming = (await latest()).filter(({ id, start_time, end_time }) => !earlier.has(id) && start_time === message.start_time && end_time === message.end_time)
      const held = await Promise.all(coming.map(({ id }) => teacher.homeworkDetail({ id: String(id) })))
      return held.some(work => isOf(message, contentOf(work)))
    },
  })

  /** Finds out what became of a message whose reply was lost. Gives whether the teacher wants to go on. */
  async function clearUp(message: Message) {
    const isRead = await guard(async () => {
      if (await changes.read(traceOf(message)))
        tick()
    })
    if (isRead)
      return true
    const again = await confirm(`没有收到回复，也读不到作业列表，不知道${daysOf([message])}的作业是否已经布置。再布置一次，学生可能会收到两份。`, { title: '提示', ok: '再布置一次', cancel: '稍后再试' })
    if (again)
      changes.doubts.delete(message.start_time)
    return !!again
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

  /** The first day has the questions that were seen, every other day new ones. */
  async function withQuestions(messages: Message[], { times: [first] }: Plan) {
    const ready: Message[] = []
    for (const [at, message] of messages.entries()) {
      tell('准备', at, messages.length)
      // New questions change a task, and may leave a mark in its settings.
      const tasks = cloneDeep(message.selected_task_list)
      if (message.start_time !== first!.start_time) {
        for (const task of tasks)
          await life.of(makeQuestions(task))
      }
      ready.push({ ...message, selected_task_list: tasks })
    }
    return ready
  }

  function tell(what: string, at: number, days: number) {
    progress.value = days > 1 ? `正在${what}第 ${at + 1} 天，共 ${days} 天` : ''
  }

  async function deliver(plan: Plan) {
    const next = current?.left[0]
    if (next && changes.doubts.has(next.start_time) && !await clearUp(next))
      return false
    const isSame = !!current && isEqual(sorted(current.plan), sorted(plan))
    const arrived = current?.arrived ?? []
    const messages = isSame ? current!.left : await choose(plan, arrived)
    if (!messages)
      return false
    const sent = await guard(async () => {
      // All questions are there before the first message goes out.
      const left = isSame ? messages : await withQuestions(messages, plan)
      const earlier = isSame ? current!.earlier : new Set((await life.of(latest())).map(({ id }) => id))
      current = { plan, arrived, left, earlier }
      for (const [at, message] of [...left].entries()) {
        tell('布置', at, at + left.length)
        await changes.make(() => life.of(send(message)), traceOf(message))
        tick()
      }
      current = undefined
    }, { fail: '发布失败，请稍后再试！' })
    progress.value = ''
    // Whoever leaves now should know what stays.
    if (current?.arrived.length)
      toast('warning', `${daysOf(current.arrived)}的作业已经布置，再点“确认布置”会布置其余的`)
    return sent
  }

  /** Tells whether the service has confirmed all of it. */
  async function publish(plan: Plan) {
    let sent = false
    await whole(async () => sent = await deliver(plan), { overlay: false })
    return sent
  }

  return { progress, publish }
}
