// @vitest-environment happy-dom
import type { CalcCfg, OralCfg, TaskRow } from '@/config/exercise'
import type { HomeworkPublishBody } from '@/config/service'
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { teacher } from '@/api'
import * as questions from '@/api/questions'
import { basic } from '@/forms'
import { createDrillConfig } from '@/forms/drillConfig'
import { useStore } from '@/store'
import { createEmptyQuestionSet } from '@/utils/questions/questionSets'
import { ServiceError } from '@/utils/request'
import StepPreview from './StepPreview.vue'
import { useHomeworkWizard } from './useHomeworkWizard'

/**
 * Takes the homework wizard from the first step to publication against a simulated service that
 * keeps its homework in memory. The tests then check what was published, which step is open and
 * what the teacher was told. Before each test the service calls and the question generator are
 * replaced, and `nextReplies`, `listFailureCount` and `dialogs.answers` decide how they behave.
 * `createHomework` builds on `openScreen` and ends on the preview step, from where a test can
 * publish, change or reopen the homework. The variables below are shared by all tests, so they are
 * reset before each one.
 */
const messages = vi.hoisted(() => [] as string[])
/** Texts of the confirm dialogs, and the teacher's answers to the next dialogs. */
const dialogs = vi.hoisted(() => ({ questions: [] as string[], answers: [] as (boolean | undefined)[] }))
// Vitest moves this call above the imports, so the factory can't use ordinary constants of this
// module. That is why `messages` and `dialogs` are created with `vi.hoisted`.
vi.mock('@/utils/notice', () => ({
  toast: (_: string, text: string) => messages.push(text),
  confirm: async (text: string) => {
    dialogs.questions.push(text)
    // With no answer left, `shift` gives undefined. A dialog that a test didn't expect therefore
    // doesn't block it, but counts as closed without a choice.
    return dialogs.answers.shift()
  },
}))

/** The homework that the simulated service has published. */
let publishedHomework: HomeworkPublishBody[]
/**
 * What happens to a publish request: published, rejected, lost on the way to the service, or published but without a
 * reply.
 */
type Reply = 'taken' | 'refused' | 'lost' | 'unheard'
/** Results of the next publish requests. All later requests are published. */
let nextReplies: Reply[]
/** How many times the list of homework can't be loaded after a failed publish request. */
let listFailureCount: number
/**
 * Set by each simulated publish request. The list of homework can fail only while this is true, so
 * loading it at another time doesn't use up `listFailureCount`.
 */
let hasLastRequestFailed: boolean
const createNoReplyError = () => new ServiceError('网络连接失败，请检查网络', true, true)
/**
 * Number of question sets generated in this test. It also serves as the question and the answer of
 * the set, so a test can see which set a task contains.
 */
let questionSetCount: number
/**
 * Closes the screen that was opened last. The next `openScreen` overwrites it, so a test with two
 * open screens must keep the earlier function itself.
 */
let unmount: () => void

beforeEach(() => {
  // Setting the length to 0 empties the array in place. The mocked `toast` keeps using this same
  // array.
  messages.length = questionSetCount = listFailureCount = 0
  Object.assign(dialogs, { questions: [], answers: [] })
  publishedHomework = []
  nextReplies = []
  hasLastRequestFailed = false
  // The time has no zone and is read as local time, so today is 23 December wherever the tests
  // run. Timer functions that aren't listed here stay real.
  vi.useFakeTimers({ toFake: ['Date', 'performance', 'setTimeout', 'clearTimeout'], now: new Date('2026-12-23T12:00') })
  vi.spyOn(teacher, 'getClassLists').mockImplementation(async () => ({ lists: { data: [{ id: 1, name: '启蒙一班' }] } }) as never)
  // The class contains only student 8, although `createHomework` selects 7 and 8. Student 7 thus
  // counts as someone who has left the class, which a later test relies on.
  vi.spyOn(teacher, 'classDetail').mockImplementation(async () => ({ info: { student: [{ id: 8, nickname: '王子轩' }] } }) as never)
  vi.spyOn(teacher, 'userTaskSave').mockResolvedValue(undefined as never)
  vi.spyOn(teacher, 'homeworkList').mockImplementation(async () => {
    // The counter goes down only after a failed publish request, because `&&` stops earlier
    // otherwise. With a count of 1, the first load throws and the second one succeeds.
    if (hasLastRequestFailed && listFailureCount-- > 0)
      throw createNoReplyError()
    // The id is the position in `publishedHomework`, which `homeworkDetail` uses to find the
    // homework again.
    return { list: { data: publishedHomework.map(({ title, start_time, end_time }, id) => ({ id, title, start_time, end_time })) } } as never
  })
  vi.spyOn(teacher, 'homeworkDetail').mockImplementation(async ({ id }) => {
    // The details have other field names than the published message, for example `classes_id`
    // instead of `classId`. Code that compares the two must convert them first.
    const { target_student: { classId, student }, selected_task_list, ...rest } = publishedHomework[Number(id)]!
    return {
      ...rest,
      classes_id: classId,
      studentHomework: student.map(student_id => ({ student_id })),
      // The service returns the task with an additional field.
      subHomework: selected_task_list.map(task => ({ homework_content: { ...JSON.parse(JSON.stringify(task)), level: 1 } })),
    } as never
  })
  vi.spyOn(teacher, 'addTask').mockImplementation(async (body) => {
    const reply = nextReplies.shift() ?? 'taken'
    if (reply === 'taken' || reply === 'unheard')
      publishedHomework.push(body)
    // Also true for `unheard`: the homework is stored by then, but the caller gets the same error
    // as for `lost`. Only the list of homework shows the difference.
    hasLastRequestFailed = reply !== 'taken'
    if (hasLastRequestFailed)
      throw reply === 'refused' ? new ServiceError('题目太多', true) : createNoReplyError()
    return undefined as never
  })
  // Each question set gets another number. The settings are changed too, as some real generators do.
  vi.spyOn(questions, 'generateQuestions').mockImplementation(async (cfg) => {
    Object.assign(cfg, { params: { mark: ++questionSetCount } })
    return { ...createEmptyQuestionSet(), questions: [[String(questionSetCount)]], answers: [String(questionSetCount)] }
  })
})

afterEach(() => vi.useRealTimers())

async function openScreen(account = 'teacher1') {
  // Wait until the previous page is unmounted.
  await vi.advanceTimersByTimeAsync(0)
  let work!: ReturnType<typeof useHomeworkWizard>
  const setup = () => {
    // The account must be in the store before the wizard is created, because an unfinished
    // homework is restored only for the teacher who is signed in.
    Object.assign(useStore(), { token: account, userInfo: { userInfo: { account } }, speech: 'baidu' })
    work = useHomeworkWizard()
    return () => null
  }
  const screen = mount({ setup })
  unmount = () => screen.unmount()
  // Waits for the class list, so a test that simulates an empty list must do that after the screen
  // is open.
  await vi.waitUntil(() => work.targets.classes.length)
  return work
}

/** Creates a homework for three days and opens its preview. */
async function createHomework() {
  const work = await openScreen()
  // With `dayOnce` these three days become three publish requests. Tests that set `ruls` to `once`
  // get a single request for the whole period.
  Object.assign(work.workConfig, { title: '周末练习', start_time: '2026-12-23', end_time: '2026-12-25', ruls: 'dayOnce' })
  work.targets.selection = { classId: 1, student: [7, 8] }
  work.finishInformationStep()
  const form = basic()
  work.addTask('basic', createDrillConfig(form, form.createRecord(), {} as never, 'practice'), '')
  work.addTask('kszy', { options: { text: '背口诀' } } as OralCfg, '')
  // Generates question set 1 for the `basic` task. The `kszy` task has only a text and uses no
  // number, so each further day needs one more set.
  await work.finishTaskStep()
  expect(work.currentSteps.value).toBe(2)
  return work
}

/**
 * Combines the day with the answers of the first task. A start on 2026-12-24 with the answers
 * ['2'] becomes '24: 2'.
 */
const listPublishedDays = () => publishedHomework.map(({ start_time, selected_task_list: [task] }) => `${start_time.slice(8, 10)}: ${task!.exercise.answers}`)

it('publishes each day of a homework once, with different questions for each day', async () => {
  const work = await createHomework()
  await work.confirmPublish()
  // The first day keeps set 1, which the teacher saw in the preview. Sets 2 and 3 are generated
  // for the other days while publishing.
  expect(listPublishedDays()).toEqual(['23: 1', '24: 2', '25: 3'])
  expect(publishedHomework[2]!.selected_task_list[0]).toMatchObject({ sound: 'baidu', data: { abacusConfig: work.abacusConfig } })
  expect(work.currentSteps.value).toBe(3)
  // After successful requests there is nothing to find out, so the list must not be loaded.
  expect(teacher.homeworkList).not.toHaveBeenCalled()

  // The list of saved tasks is visible, so it must be loaded again to show the published tasks.
  work.showsSavedTasks.value = true
  const loadSavedTasks = vi.spyOn(teacher, 'userTaskList').mockResolvedValue({ list: { data: [], total: 0 } } as never)

  // The teacher publishes the same homework again.
  async function createSameHomework() {
    work.startNewHomework()
    expect(loadSavedTasks).toHaveBeenCalled()
    expect(work.selectedTaskList.value).toEqual([])
    // Title, days and students aren't entered again. They must have been kept from the previous
    // homework, or the wizard would stay on the first step.
    work.finishInformationStep()
    work.addTask('kszy', { options: { text: '背口诀' } } as OralCfg, '')
    await work.finishTaskStep()
  }
  await createSameHomework()
  // A task that can't be saved for reuse must not stop the publication. The teacher gets a message
  // about the one unsaved task, and then the success message.
  vi.mocked(teacher.userTaskSave).mockRejectedValueOnce(new ServiceError('', true))
  await work.confirmPublish()
  expect(publishedHomework).toHaveLength(6)
  expect(messages.slice(-2)).toEqual(['保存作业记录失败，有1条数据未保存，请稍后再试！', '发布成功'])

  // The third homework is lost. The older homework with the same content must not be mistaken for it.
  await createSameHomework()
  // The first day of the second homework has the same title, date and task as the lost one. A
  // search by content alone would find it and skip a day, giving 8 instead of 9.
  nextReplies = ['lost']
  await work.confirmPublish()
  expect(publishedHomework).toHaveLength(6)
  await work.confirmPublish()
  expect(publishedHomework).toHaveLength(9)
})

type Work = Awaited<ReturnType<typeof createHomework>>
const changes = {
  nothing: () => {},
  // Afterwards the same two students are selected, though possibly in another order. This must not
  // count as a change, so no dialog may appear.
  order: (work: Work) => {
    work.targets.toggleStudent(7)
    work.targets.toggleStudent(7)
  },
  abacus: (work: Work) => work.updateAbacusStyles({ abacusStyle: 'yellow' }),
  title: (work: Work) => work.workConfig.title = '元旦练习',
  children: (work: Work) => work.targets.toggleStudent(9),
  class: (work: Work) => work.targets.selection = { classId: 2, student: [11] },
  days: (work: Work) => work.workConfig.end_time = '2026-12-26',
}
const allDays = ['23: 7 8', '24: 7 8', '25: 7 8']
const firstDay = allDays.slice(0, 1)
/**
 * Answers to the dialog about days that are already published. True publishes only the rest, false
 * publishes everything again, and undefined publishes nothing and leaves the preview open.
 */
const keepOldVersion = true
const publishAgain = false

/**
 * The homework is published, changed, and published again.
 * - `replies`: results of the first publish requests
 * - `unread`: how many times the list of homework can't be loaded after a failure
 * - `answers`, `had`: the teacher's answers in confirm dialogs, and the homework that these dialogs must mention
 * - `then`: all published days with their student ids
 */
it.each<{ replies: Reply[], unread?: number, change: keyof typeof changes, answers?: (boolean | undefined)[], had?: string[], then: string[] }>([
  // The homework is unchanged: each day is published once, without a confirm dialog.
  { replies: ['taken', 'refused'], change: 'nothing', then: allDays },
  { replies: ['taken', 'lost'], change: 'order', then: allDays },
  { replies: ['taken', 'unheard', 'refused'], change: 'nothing', then: allDays },
  { replies: ['taken', 'unheard'], unread: 1, change: 'nothing', then: allDays },
  // Nothing was published: the changed homework is published completely.
  { replies: ['refused'], change: 'abacus', then: allDays },
  { replies: ['lost'], unread: 1, change: 'class', then: ['23: 11', '24: 11', '25: 11'] },
  // Some days were published: a dialog asks whether to publish them again.
  { replies: ['taken', 'refused'], change: 'abacus', answers: [keepOldVersion], had: ['“周末练习”12月23日'], then: allDays },
  { replies: ['taken', 'refused'], change: 'title', answers: [publishAgain], had: ['“周末练习”12月23日'], then: [...firstDay, ...allDays] },
  { replies: ['taken', 'refused'], change: 'abacus', answers: [undefined], had: ['“周末练习”12月23日'], then: firstDay },
  { replies: ['taken', 'unheard'], unread: 1, change: 'days', answers: [keepOldVersion], had: ['“周末练习”12月23日至12月24日'], then: [...allDays, '26: 7 8'] },
  { replies: ['taken', 'refused'], change: 'children', answers: [keepOldVersion], had: ['“周末练习”12月23日'], then: [...firstDay, '23: 9', '24: 7 8 9', '25: 7 8 9'] },
  { replies: ['taken', 'refused'], change: 'class', answers: [keepOldVersion], had: ['“周末练习”12月23日'], then: [...firstDay, '23: 11', '24: 11', '25: 11'] },
  // The homework list can't be loaded: a dialog asks whether to send the request without a reply again.
  { replies: ['taken', 'unheard'], unread: 2, change: 'nothing', answers: [undefined], had: ['“周末练习”12月24日'], then: allDays.slice(0, 2) },
  { replies: ['taken', 'lost'], unread: 2, change: 'nothing', answers: [true], had: ['“周末练习”12月24日'], then: allDays },
])('after a failed request, the next attempt publishes exactly the days that the teacher wants: %j', async ({ replies, unread = 0, change, answers = [], had = [], then }) => {
  const work = await createHomework()
  // A copy, because the simulated service removes each reply that it uses and would otherwise
  // empty the row of the table.
  nextReplies = [...replies]
  // With 1, the check right after the failure can't read the list, but the next attempt can and
  // finds out what happened. With 2, both checks fail, so the teacher must decide.
  listFailureCount = unread
  await work.confirmPublish()
  expect(messages).toContain('发布失败，请稍后再试！')
  expect(messages.some(text => /12月23日.*已经布置/.test(text))).toBe(replies[0] === 'taken')
  expect(work.currentSteps.value).toBe(2)

  changes[change](work)
  dialogs.answers = answers
  // The first answer is also undefined in rows without a dialog. Only a row that expects a dialog
  // as well describes a teacher who closed it.
  const isCancelled = answers[0] === undefined && had.length > 0
  await work.confirmPublish()
  // In the `children` row, students 7 and 8 already have day 23, so only the added student 9 gets
  // it. Days 24 and 25 then go to all three.
  expect(publishedHomework.map(({ start_time, target_student }) => `${start_time.slice(8, 10)}: ${[...target_student.student].sort((a, b) => a - b).join(' ')}`)).toEqual(then)
  // Compares the whole array, so an additional dialog fails the test just like an absent one.
  expect(dialogs.questions).toEqual(had.map(days => expect.stringContaining(days)))
  expect(work.currentSteps.value).toBe(isCancelled ? 2 : 3)
  expect(messages.includes('发布成功')).toBe(!isCancelled)
})

it('after a change, the teacher can keep the published homework or also publish the new version', async () => {
  for (const keeps of [true, false]) {
    publishedHomework = []
    // If the old version is kept, no further request is sent, and this would still be true from
    // the unheard request when the second round starts.
    hasLastRequestFailed = false
    const work = await createHomework()
    work.workConfig.ruls = 'once'
    nextReplies = ['unheard']
    listFailureCount = 1
    await work.confirmPublish()
    // New questions alone make it a different homework, even though all settings are the same.
    await work.replaceQuestions(work.selectedTaskList.value[0]!)
    dialogs.answers = [keeps]
    await work.confirmPublish()
    expect(dialogs.questions.at(-1)).toContain('“周末练习”12月23日至12月25日')
    expect(publishedHomework).toHaveLength(keeps ? 1 : 2)
    expect(work.currentSteps.value).toBe(3)
    unmount()
  }
})

it('publishes nothing if question generation fails, and generates only the missing questions at the next attempt', async () => {
  const work = await createHomework()
  const generate = vi.mocked(questions.generateQuestions).getMockImplementation()!
  // Day 24 gets set 2, then the generation for day 25 fails. The next attempt must keep set 2 and
  // generate only set 3. Starting over would give day 24 set 3.
  vi.mocked(questions.generateQuestions).mockImplementationOnce(generate).mockRejectedValueOnce(new Error('没有符合条件的题目'))
  await work.confirmPublish()
  expect(messages).toContain('没有符合条件的题目')
  expect(publishedHomework).toEqual([])
  await work.confirmPublish()
  expect(listPublishedDays()).toEqual(['23: 1', '24: 2', '25: 3'])
  expect(publishedHomework.flatMap(({ selected_task_list }) => selected_task_list).every(({ status }) => status === 'normal')).toBe(true)
})

it('after the next sign-in, restores an unfinished homework for the same teacher only', async () => {
  // Both selected students must belong to the class here, so that the restored homework still has
  // the same students when the class is loaded again.
  vi.mocked(teacher.classDetail).mockResolvedValue({ info: { student: [{ id: 7 }, { id: 8 }] } } as never)
  const work = await createHomework()
  work.updateAbacusStyles({ abacusStyle: 'yellow' })
  // When the screen closes, day 23 is confirmed and day 24 is published without the wizard knowing
  // it. After reopening, it must find day 24 and send only day 25.
  nextReplies = ['taken', 'unheard']
  listFailureCount = 1
  await work.confirmPublish()
  useStore().signOut()
  unmount()

  const otherTeacher = await openScreen('teacher2')
  expect(otherTeacher.currentSteps.value).toBe(0)
  expect(otherTeacher.workConfig.title).toBe('')
  unmount()

  const reopened = await openScreen()
  expect(reopened.currentSteps.value).toBe(2)
  expect(reopened.abacusConfig.abacusStyle).toBe('yellow')
  await reopened.confirmPublish()
  expect(listPublishedDays()).toEqual(['23: 1', '24: 2', '25: 3'])
  expect(reopened.currentSteps.value).toBe(3)
  useStore().signOut()
  unmount()
  // A published homework is not restored.
  expect((await openScreen()).workConfig.title).toBe('')
})

it('saves each published task exactly once, even if the page is closed while the tasks are being saved', async () => {
  const work = await createHomework()
  const saved: TaskRow[] = []
  // Returns what has been saved so far. After reopening, this is how the wizard can learn that the
  // first task was stored although no reply came.
  vi.spyOn(teacher, 'userTaskList').mockImplementation(async () => ({ list: { data: saved.map(content => ({ content })) } }) as never)
  vi.mocked(teacher.userTaskSave).mockImplementation(async ({ content }) => void saved.push(JSON.parse(JSON.stringify(content))))
  // The first request is successful, but its reply never arrives.
  vi.mocked(teacher.userTaskSave).mockImplementationOnce(({ content }) => {
    saved.push(JSON.parse(JSON.stringify(content)))
    return new Promise(() => {})
  })
  // Not awaited, because the reply to the first save never arrives and this promise wouldn't
  // settle.
  void work.confirmPublish()
  await vi.waitUntil(() => saved.length)
  useStore().signOut()
  unmount()

  const reopened = await openScreen()
  await vi.waitUntil(() => !reopened.selectedTaskList.value.length)
  expect(reopened.currentSteps.value).toBe(3)
  expect(saved.map(({ mode }) => mode)).toEqual(['basic', 'kszy'])
  expect(publishedHomework).toHaveLength(3)
})

it('restores the unfinished homework although an empty one was open in another tab', async () => {
  await createHomework()
  const tabs = [{ store: useStore(), leave: unmount }]
  await openScreen()
  tabs.push({ store: useStore(), leave: unmount })
  // The tab with the finished homework signs out first and the empty one last. The empty state
  // must not replace the stored homework.
  tabs.forEach(({ store }) => store.signOut())
  tabs.forEach(({ leave }) => leave())
  expect((await openScreen()).workConfig.title).toBe('周末练习')
})

it('keeps the title of a restored task only for a new task of the same type', async () => {
  const work = await openScreen()
  const drill = (calcType: string, params?: object) => ({ exerciseMode: 'formulasV2', calcType, params, options: {} }) as CalcCfg
  const add = (data: CalcCfg) => {
    work.addTask('formulasV2', data, '每天一练')
    return work.selectedTaskList.value.at(-1)!.title
  }
  // The order of the following calls matters, because each added task becomes the one that the
  // next is compared with. The last call keeps the title only because the call before it had the
  // same `calcType` and `calsName`.
  work.latestTaskType.calcType = 'watchheartcal'
  expect(add(drill('watchheartcal', {}))).toBe('每天一练')
  expect(add(drill('watchheartcal'))).not.toBe('每天一练')
  expect(add(drill('lightningcal', {}))).not.toBe('每天一练')
  expect(add(drill('lightningcal', { calsName: '均匀题型' }))).not.toBe('每天一练')
  expect(add(drill('lightningcal', { calsName: '均匀题型' }))).toBe('每天一练')
})

it('publishes a lost homework again, even if an earlier homework has the same days and tasks', async () => {
  const createHomeworkForOnePeriod = async () => {
    const work = await createHomework()
    work.workConfig.ruls = 'once'
    work.selectedTaskList.value.shift()
    return work
  }
  const earlier = await createHomeworkForOnePeriod()
  await earlier.confirmPublish()
  unmount()

  const work = await createHomeworkForOnePeriod()
  // The earlier homework was published from another screen and has the same days and task. Only
  // the title shows that it isn't the lost one.
  work.workConfig.title = '元旦练习'
  nextReplies = ['lost']
  await work.confirmPublish()
  expect(work.currentSteps.value).toBe(2)
  await work.confirmPublish()
  expect(publishedHomework.map(({ title }) => title)).toEqual(['周末练习', '元旦练习'])
})

it('updates the default days when the date changes, and shows an error if a selected day has passed', async () => {
  const { workConfig } = await openScreen()
  expect(workConfig).toMatchObject({ start_time: '2026-12-23', end_time: '2026-12-24' })
  vi.setSystemTime(new Date('2026-12-31T12:00'))
  vi.advanceTimersByTime(60_000)
  expect(workConfig).toMatchObject({ start_time: '2026-12-31', end_time: '2027-01-01' })
  unmount()

  // Back to the first date, because `createHomework` uses fixed days from 23 to 25 December. On
  // the 26th the last of them has passed.
  vi.setSystemTime(new Date('2026-12-23T12:00'))
  const work = await createHomework()
  vi.setSystemTime(new Date('2026-12-26T12:00'))
  await work.confirmPublish()
  expect(messages.at(-1)).toBe('结束时间已经过了，请重新选择')
  expect(work.currentSteps.value).toBe(0)
  expect(publishedHomework).toEqual([])
})

it('deselects a student who has left the class after the service rejects the homework, and keeps the tasks', async () => {
  const work = await createHomework()
  vi.mocked(teacher.addTask).mockRejectedValueOnce(new ServiceError('有学生已不在该班级，请重新勾选', true, false, true))
  await work.confirmPublish()
  await vi.waitUntil(() => work.targets.students.length)
  expect(work.targets.selection).toEqual({ classId: 1, student: [8] })
  expect(work.selectedTaskList.value).toHaveLength(2)

  // Now the class is deleted too.
  vi.mocked(teacher.getClassLists).mockResolvedValue({ lists: { data: [] } } as never)
  vi.mocked(teacher.addTask).mockRejectedValueOnce(new ServiceError('找不到该班级，请刷新后重试', true, false, true))
  await work.confirmPublish()
  await vi.waitUntil(() => !work.targets.students.length)
  // No class is left now, so this attempt ends on the first step with a message instead of another
  // request.
  await work.confirmPublish()
  expect(messages.at(-1)).toBe('还没有班级，请先到“班级管理”创建班级')
  expect(work.currentSteps.value).toBe(0)
  expect(publishedHomework).toEqual([])
})

it('stays on a step as long as something is missing, but not because of a warning', async () => {
  const work = await openScreen()
  // From 23 December to 31 January are 40 days, more than the limit of 14. This causes only a
  // warning, while the absence of students keeps the wizard on the step.
  Object.assign(work.workConfig, { title: '寒假练习', end_time: '2027-01-31', ruls: 'dayOnce' })
  work.targets.selection.classId = 1
  work.finishInformationStep()
  expect(messages).toEqual(['请选勾选学生'])
  expect(work.currentSteps.value).toBe(0)

  work.targets.toggleStudent(8)
  work.finishInformationStep()
  expect(messages.at(-1)).toBe('系统检测时间范围超过14天以上，会自动截取前14天范围内')
  expect(work.currentSteps.value).toBe(1)
  await work.finishTaskStep()
  expect(messages.at(-1)).toBe('请先添加作业，才可进行下一步')
  expect(work.currentSteps.value).toBe(1)
})

it('stays on the first step if the teacher goes back while questions are generated, and keeps the tasks', async () => {
  const work = await createHomework()
  work.currentSteps.value = 1
  const generation = work.finishTaskStep()
  // Happens while the questions are still being generated. When they are ready, the wizard must
  // not jump forward to the preview.
  work.currentSteps.value = 0
  await generation
  expect(work.currentSteps.value).toBe(0)
  work.finishInformationStep()
  expect(work.selectedTaskList.value).toHaveLength(2)
})

it('stays on the second step if question generation fails, and keeps the old questions', async () => {
  const work = await createHomework()
  work.currentSteps.value = 1
  vi.mocked(questions.generateQuestions).mockRejectedValueOnce(new Error('没有符合条件的题目'))
  await work.finishTaskStep()
  expect(work.currentSteps.value).toBe(1)
  // The failed task is marked but still has set 1, and the oral task isn't affected.
  expect(work.selectedTaskList.value).toMatchObject([{ status: 'error', exercise: { answers: ['1'] } }, { status: 'normal' }])
})

it('the preview names the class, the students and the days, and its buttons concern the task beside them', async () => {
  // The selected class comes second, so the preview must look it up by its id instead of taking
  // the first one.
  vi.mocked(teacher.getClassLists).mockResolvedValue({ lists: { data: [{ id: 2, name: '提高二班' }, { id: 1, name: '启蒙一班' }] } } as never)
  vi.mocked(teacher.classDetail).mockResolvedValue({ info: { student: [{ id: 8, nickname: '王子轩' }, { id: 9, nickname: '林小满' }] } } as never)
  const work = await createHomework()
  await work.targets.reload()
  const form = basic()
  // A third task of the same type as the first. A button that looked for its task by type would
  // change the wrong one.
  work.addTask('basic', createDrillConfig(form, form.createRecord(), {} as never, 'practice'), '')
  await work.replaceQuestions(work.selectedTaskList.value[2]!)
  const preview = mount(StepPreview, { props: { wizard: work } })
  expect(preview.findAll('dd').map(cell => cell.text())).toEqual(['2026.12.23-2026.12.25', '班级 启蒙一班学生 王子轩', '设置算盘样式'])

  const clickLastButton = (name: string) => preview.findAll('button').filter(button => button.text() === name).at(-1)!.trigger('click')
  const readAnswers = () => work.selectedTaskList.value.map(({ exercise }) => exercise.answers.join())
  expect(readAnswers()).toEqual(['1', '', '2'])
  await clickLastButton('换一份')
  expect(readAnswers()).toEqual(['1', '', '3'])
  await clickLastButton('预览')
  expect(preview.emitted('play')).toEqual([[expect.objectContaining({ qa: expect.objectContaining({ answers: ['3'] }) })]])
})

it('shows which day is being published, and publishes no more days after the teacher has left the screen', async () => {
  const work = await createHomework()
  let reply = () => {}
  // Every call returns the same promise, which stays open until the test calls `reply`. The first
  // day can thus be observed while it is being sent.
  const addTaskSpy = vi.spyOn(teacher, 'addTask').mockClear().mockReturnValue(new Promise(resolve => reply = () => resolve(undefined as never)))
  void work.confirmPublish()
  await vi.waitUntil(() => addTaskSpy.mock.calls.length)
  mount(StepPreview, { props: { wizard: work } })
  // The preview isn't attached to the document, so this text must have been rendered outside its
  // own element.
  expect(document.body.textContent).toContain('正在布置第 1 天，共 3 天')
  unmount()
  // The first day is confirmed only after the screen has closed. Days 24 and 25 must then not be
  // sent.
  reply()
  await vi.advanceTimersByTimeAsync(0)
  expect(addTaskSpy).toHaveBeenCalledOnce()
})
