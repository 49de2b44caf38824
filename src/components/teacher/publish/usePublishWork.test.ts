// @vitest-environment client
import type { CalcCfg, OralCfg, TaskRow } from '@/config/exercise'
import type { HomeworkPublishBody } from '@/config/service'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { teacher } from '@/api'
import * as questions from '@/api/questions'
import { basic } from '@/forms'
import { configure } from '@/forms/configure'
import { useStore } from '@/store'
import { draw } from '@/testing/page'
import { emptyQa } from '@/utils/questions/streams'
import { Refusal } from '@/utils/request'
import { usePublishWork } from './usePublishWork'

const told = vi.hoisted(() => [] as string[])
/** What the teacher was asked, and what she will answer. */
const asked = vi.hoisted(() => ({ questions: [] as string[], answers: [] as (boolean | undefined)[] }))
vi.mock('@/utils/notice', () => ({
  toast: (_: string, text: string) => told.push(text),
  confirm: async (text: string) => {
    asked.questions.push(text)
    return asked.answers.shift()
  },
}))

/** What the service has taken. */
let homework: HomeworkPublishBody[]
/** What becomes of the next messages; all others are taken. One that is unheard is taken, but its reply gets lost. */
type Reply = 'taken' | 'refused' | 'lost' | 'unheard'
let replies: Reply[]
/** How often the list of homework won't come, once a message has failed. */
let unreadable: number
let fails: boolean
const noReply = () => new Refusal('网络连接失败，请检查网络', true, true)
let sets: number
let leave = () => {}

beforeEach(() => {
  told.length = sets = unreadable = 0
  Object.assign(asked, { questions: [], answers: [] })
  homework = []
  replies = []
  fails = false
  vi.useFakeTimers({ toFake: ['Date', 'performance', 'setTimeout', 'clearTimeout'], now: new Date('2026-12-23T12:00') })
  vi.spyOn(teacher, 'getClassLists').mockImplementation(async () => ({ lists: { data: [{ id: 1, name: '启蒙一班' }] } }) as never)
  vi.spyOn(teacher, 'classDetail').mockImplementation(async () => ({ info: { student: [{ id: 8, nickname: '王子轩' }] } }) as never)
  vi.spyOn(teacher, 'userTaskSave').mockResolvedValue(undefined as never)
  vi.spyOn(teacher, 'homeworkList').mockImplementation(async () => {
    if (fails && unreadable-- > 0)
      throw noReply()
    return { list: { data: homework.map(({ title, start_time, end_time }, id) => ({ id, title, start_time, end_time })) } } as never
  })
  vi.spyOn(teacher, 'homeworkDetail').mockImplementation(async ({ id }) => {
    const { target_student: { classId, student }, selected_task_list, ...rest } = homework[Number(id)]!
    return {
      ...rest,
      classes_id: classId,
      studentHomework: student.map(student_id => ({ student_id })),
      // As JSON brings it, with a field that nobody sent.
      subHomework: selected_task_list.map(task => ({ homework_content: { ...JSON.parse(JSON.stringify(task)), level: 1 } })),
    } as never
  })
  vi.spyOn(teacher, 'addTask').mockImplementation(async (body) => {
    const reply = replies.shift() ?? 'taken'
    if (reply === 'taken' || reply === 'unheard')
      homework.push(body)
    fails = reply !== 'taken'
    if (fails)
      throw reply === 'refused' ? new Refusal('题目太多', true) : noReply()
    return undefined as never
  })
  // Each set can be told from all others, and leaves a mark for the next one.
  vi.spyOn(questions, 'questionsFor').mockImplementation(async (cfg) => {
    Object.assign(cfg, { params: { mark: ++sets } })
    return { ...emptyQa(), answers: [String(sets)] }
  })
})

afterEach(() => {
  leave()
  vi.useRealTimers()
})

async function begun(account = 'teacher1') {
  // The page before has gone by then.
  await vi.advanceTimersByTimeAsync(0)
  let work!: ReturnType<typeof usePublishWork>
  const setup = () => {
    Object.assign(useStore(), { token: account, userInfo: { userInfo: { account } } })
    work = usePublishWork()
    return () => null
  }
  leave = draw({ setup }, {}).leave
  await vi.waitUntil(() => work.targets.classes.length)
  return work
}

/** A homework for three days, looked through and ready to go. */
async function ready() {
  const work = await begun()
  Object.assign(work.workConfig, { title: '周末练习', start_time: '2026-12-23', end_time: '2026-12-25', ruls: 'dayOnce' })
  work.targets.chosen = { classId: 1, student: [7, 8] }
  work.checkInformation()
  const form = basic()
  work.add('basic', configure(form, form.initial(), {} as never, 'practice'), '')
  work.add('kszy', { options: { text: '背口诀' } } as OralCfg, '')
  await work.makeQuestions()
  expect(work.currentSteps.value).toBe(2)
  return work
}

const sent = () => homework.map(({ start_time, selected_task_list: [task] }) => `${start_time.slice(8, 10)}: ${task!.exercise.answers}`)

it('sends every day once, each with questions of its own', async () => {
  const work = await ready()
  await work.confirmPublish()
  expect(sent()).toEqual(['23: 1', '24: 2', '25: 3'])
  expect(work.currentSteps.value).toBe(3)
  expect(teacher.homeworkList).not.toHaveBeenCalled()

  // The same once more is another homework.
  async function anew() {
    work.startAnew()
    expect(work.selectedTaskList.value).toEqual([])
    work.checkInformation()
    work.add('kszy', { options: { text: '背口诀' } } as OralCfg, '')
    await work.makeQuestions()
  }
  await anew()
  await work.confirmPublish()
  expect(homework).toHaveLength(6)

  // And once more: what is found after a failure is the one before.
  await anew()
  replies = ['lost']
  await work.confirmPublish()
  expect(homework).toHaveLength(6)
  await work.confirmPublish()
  expect(homework).toHaveLength(9)
})

type Work = Awaited<ReturnType<typeof ready>>
const changes = {
  nothing: () => {},
  order: (work: Work) => {
    work.targets.toggle(7)
    work.targets.toggle(7)
  },
  abacus: (work: Work) => work.updateAbacusStyles({ abacusStyle: 'yellow' }),
  title: (work: Work) => work.workConfig.title = '元旦练习',
  children: (work: Work) => work.targets.toggle(9),
  class: (work: Work) => work.targets.chosen = { classId: 2, student: [11] },
  days: (work: Work) => work.workConfig.end_time = '2026-12-26',
}
const all = ['23: 7 8', '24: 7 8', '25: 7 8']
const first = all.slice(0, 1)
const rest = true
const anew = false

it.each<{ replies: Reply[], unread?: number, change: keyof typeof changes, answers?: (boolean | undefined)[], had?: string[], then: string[] }>([
  // What hasn't changed is there once in the end, and nobody is asked.
  { replies: ['taken', 'refused'], change: 'nothing', then: all },
  { replies: ['taken', 'lost'], change: 'order', then: all },
  { replies: ['taken', 'unheard', 'refused'], change: 'nothing', then: all },
  { replies: ['taken', 'unheard'], unread: 1, change: 'nothing', then: all },
  // Nothing had arrived: all of it goes out as it is now.
  { replies: ['refused'], change: 'abacus', then: all },
  { replies: ['lost'], unread: 1, change: 'class', then: ['23: 11', '24: 11', '25: 11'] },
  // Some had arrived.
  { replies: ['taken', 'refused'], change: 'abacus', answers: [rest], had: ['“周末练习”12月23日'], then: all },
  { replies: ['taken', 'refused'], change: 'title', answers: [anew], had: ['“周末练习”12月23日'], then: [...first, ...all] },
  { replies: ['taken', 'refused'], change: 'abacus', answers: [undefined], had: ['“周末练习”12月23日'], then: first },
  { replies: ['taken', 'unheard'], unread: 1, change: 'days', answers: [rest], had: ['“周末练习”12月23日至12月24日'], then: [...all, '26: 7 8'] },
  { replies: ['taken', 'refused'], change: 'children', answers: [rest], had: ['“周末练习”12月23日'], then: [...first, '23: 9', '24: 7 8 9', '25: 7 8 9'] },
  { replies: ['taken', 'refused'], change: 'class', answers: [rest], had: ['“周末练习”12月23日'], then: [...first, '23: 11', '24: 11', '25: 11'] },
  // It can't be read what became of a message: the teacher decides.
  { replies: ['taken', 'unheard'], unread: 2, change: 'nothing', answers: [undefined], had: ['“周末练习”12月24日'], then: all.slice(0, 2) },
  { replies: ['taken', 'lost'], unread: 2, change: 'nothing', answers: [true], had: ['“周末练习”12月24日'], then: all },
])('a second try gives each child each day as its teacher wants it: %j', async ({ replies: coming, unread = 0, change, answers = [], had = [], then }) => {
  const work = await ready()
  replies = [...coming]
  unreadable = unread
  await work.confirmPublish()
  expect(told).toContain('发布失败，请稍后再试！')
  expect(told.some(text => /12月23日.*已经布置/.test(text))).toBe(coming[0] === 'taken')
  expect(work.currentSteps.value).toBe(2)

  changes[change](work)
  asked.answers = answers
  const stays = answers[0] === undefined && had.length > 0
  await work.confirmPublish()
  expect(homework.map(({ start_time, target_student }) => `${start_time.slice(8, 10)}: ${[...target_student.student].sort((a, b) => a - b).join(' ')}`)).toEqual(then)
  expect(asked.questions).toEqual(had.map(days => expect.stringContaining(days)))
  expect(work.currentSteps.value).toBe(stays ? 2 : 3)
  expect(told.includes('发布成功')).toBe(!stays)
})

it('keeps a homework as it arrived, or gives the corrected one as well', async () => {
  for (const keeps of [true, false]) {
    homework = []
    fails = false
    const work = await ready()
    work.workConfig.ruls = 'once'
    replies = ['unheard']
    unreadable = 1
    await work.confirmPublish()
    await work.exchange(work.selectedTaskList.value[0]!)
    asked.answers = [keeps]
    await work.confirmPublish()
    expect(asked.questions.at(-1)).toContain('“周末练习”12月23日至12月25日')
    expect(homework).toHaveLength(keeps ? 1 : 2)
    expect(work.currentSteps.value).toBe(3)
    leave()
  }
})

it('sends nothing while a day has no questions, and makes only what is missing at the next try', async () => {
  const work = await ready()
  const make = vi.mocked(questions.questionsFor).getMockImplementation()!
  vi.mocked(questions.questionsFor).mockImplementationOnce(make).mockRejectedValueOnce(new Error('没有符合条件的题目'))
  await work.confirmPublish()
  expect(told).toContain('没有符合条件的题目')
  expect(homework).toEqual([])
  await work.confirmPublish()
  expect(sent()).toEqual(['23: 1', '24: 2', '25: 3'])
  expect(homework.flatMap(({ selected_task_list }) => selected_task_list).every(({ status }) => status === 'normal')).toBe(true)
})

it('is found again by its teacher alone when the session has ended, and goes on where it was', async () => {
  vi.mocked(teacher.classDetail).mockResolvedValue({ info: { student: [{ id: 7 }, { id: 8 }] } } as never)
  const work = await ready()
  work.updateAbacusStyles({ abacusStyle: 'yellow' })
  replies = ['taken', 'unheard']
  unreadable = 1
  await work.confirmPublish()
  useStore().signOut()
  leave()

  const other = await begun('teacher2')
  expect(other.currentSteps.value).toBe(0)
  expect(other.workConfig.title).toBe('')
  leave()

  const again = await begun()
  expect(again.currentSteps.value).toBe(2)
  expect(again.abacusConfig.abacusStyle).toBe('yellow')
  await again.confirmPublish()
  expect(sent()).toEqual(['23: 1', '24: 2', '25: 3'])
  expect(again.currentSteps.value).toBe(3)
  useStore().signOut()
  leave()
  // What has gone out is no draft, and neither is what was left.
  expect((await begun()).workConfig.title).toBe('')
})

it('moves each of its tasks to the saved ones once, also when its page ends meanwhile', async () => {
  const work = await ready()
  const saved: TaskRow[] = []
  vi.spyOn(teacher, 'userTaskList').mockImplementation(async () => ({ list: { data: saved.map(content => ({ content })) } }) as never)
  vi.mocked(teacher.userTaskSave).mockImplementation(async ({ content }) => void saved.push(JSON.parse(JSON.stringify(content))))
  // The first one arrives, and its reply never comes.
  vi.mocked(teacher.userTaskSave).mockImplementationOnce(({ content }) => {
    saved.push(JSON.parse(JSON.stringify(content)))
    return new Promise(() => {})
  })
  void work.confirmPublish()
  await vi.waitUntil(() => saved.length)
  useStore().signOut()
  leave()

  const again = await begun()
  await vi.waitUntil(() => !again.selectedTaskList.value.length)
  expect(again.currentSteps.value).toBe(3)
  expect(saved.map(({ mode }) => mode)).toEqual(['basic', 'kszy'])
  expect(homework).toHaveLength(3)
})

it('gives way to no untouched one of another tab', async () => {
  await ready()
  const tabs = [{ store: useStore(), leave }]
  await begun()
  tabs.push({ store: useStore(), leave })
  tabs.forEach(({ store }) => store.signOut())
  tabs.forEach(({ leave }) => leave())
  expect((await begun()).workConfig.title).toBe('周末练习')
})

it('keeps the title of a task that was brought back, as long as one of its kind is made', async () => {
  const work = await begun()
  const drill = (calcType: string, params?: object) => ({ exerciseMode: 'formulasV2', calcType, params, options: {} }) as CalcCfg
  const add = (data: CalcCfg) => {
    work.add('formulasV2', data, '每天一练')
    return work.selectedTaskList.value.at(-1)!.title
  }
  work.latest.calcType = 'watchheartcal'
  expect(add(drill('watchheartcal', {}))).toBe('每天一练')
  expect(add(drill('watchheartcal'))).not.toBe('每天一练')
  expect(add(drill('lightningcal', {}))).not.toBe('每天一练')
  expect(add(drill('lightningcal', { calsName: '均匀题型' }))).not.toBe('每天一练')
  expect(add(drill('lightningcal', { calsName: '均匀题型' }))).toBe('每天一练')
})

it('takes no homework of an earlier visit for the one that got lost', async () => {
  const visit = async () => {
    const work = await ready()
    work.workConfig.ruls = 'once'
    work.selectedTaskList.value.shift()
    return work
  }
  const earlier = await visit()
  await earlier.confirmPublish()
  leave()

  const work = await visit()
  work.workConfig.title = '元旦练习'
  replies = ['lost']
  await work.confirmPublish()
  expect(work.currentSteps.value).toBe(2)
  await work.confirmPublish()
  expect(homework.map(({ title }) => title)).toEqual(['周末练习', '元旦练习'])
})

it('moves the days that nobody chose along with the calendar, and says when a chosen one has passed', async () => {
  const { workConfig } = await begun()
  expect(workConfig).toMatchObject({ start_time: '2026-12-23', end_time: '2026-12-24' })
  vi.setSystemTime(new Date('2026-12-31T12:00'))
  vi.advanceTimersByTime(60_000)
  expect(workConfig).toMatchObject({ start_time: '2026-12-31', end_time: '2027-01-01' })
  leave()

  vi.setSystemTime(new Date('2026-12-23T12:00'))
  const work = await ready()
  vi.setSystemTime(new Date('2026-12-26T12:00'))
  await work.confirmPublish()
  expect(told.at(-1)).toBe('结束时间已经过了，请重新选择')
  expect(work.currentSteps.value).toBe(0)
  expect(homework).toEqual([])
})

it('leaves out a child who has left the class, once the service has refused it, and keeps all else', async () => {
  const work = await ready()
  vi.mocked(teacher.addTask).mockRejectedValueOnce(new Refusal('有学生已不在该班级，请重新勾选', true, false, true))
  await work.confirmPublish()
  await vi.waitUntil(() => work.targets.students.length)
  expect(work.targets.chosen).toEqual({ classId: 1, student: [8] })
  expect(work.selectedTaskList.value).toHaveLength(2)

  // The class itself is gone.
  vi.mocked(teacher.getClassLists).mockResolvedValue({ lists: { data: [] } } as never)
  vi.mocked(teacher.addTask).mockRejectedValueOnce(new Refusal('找不到该班级，请刷新后重试', true, false, true))
  await work.confirmPublish()
  await vi.waitUntil(() => !work.targets.students.length)
  await work.confirmPublish()
  expect(told.at(-1)).toBe('还没有班级，请先到“班级管理”创建班级')
  expect(work.currentSteps.value).toBe(0)
  expect(homework).toEqual([])
})

it('leaves a teacher where they went while questions were made', async () => {
  const work = await ready()
  work.currentSteps.value = 1
  const making = work.makeQuestions()
  work.currentSteps.value = 0
  await making
  expect(work.currentSteps.value).toBe(0)
})

it('stays at the tasks when one gets no questions', async () => {
  const work = await ready()
  work.currentSteps.value = 1
  vi.mocked(questions.questionsFor).mockRejectedValueOnce(new Error('没有符合条件的题目'))
  await work.makeQuestions()
  expect(work.currentSteps.value).toBe(1)
  expect(work.selectedTaskList.value.map(({ status }) => status)).toEqual(['error', 'normal'])
})

it('sends no further day once its teacher has left', async () => {
  const work = await ready()
  let reply = () => {}
  const adds = vi.spyOn(teacher, 'addTask').mockClear().mockReturnValue(new Promise(resolve => reply = () => resolve(undefined as never)))
  void work.confirmPublish()
  await vi.waitUntil(() => adds.mock.calls.length)
  leave()
  reply()
  await vi.advanceTimersByTimeAsync(0)
  expect(adds).toHaveBeenCalledOnce()
})
