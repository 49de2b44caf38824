// @vitest-environment client
import type { OralCfg } from '@/config/exercise'
import type { HomeworkPublishBody } from '@/config/service'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { teacher } from '@/api'
import * as questions from '@/api/questions'
import { basic } from '@/forms'
import { configure } from '@/forms/configure'
import { emptyQa } from '@/utils/questions/streams'
import { usePublishWork } from './usePublishWork'

const told = vi.hoisted(() => [] as string[])
vi.mock('@/utils/notice', () => ({ toast: (_: string, text: string) => told.push(text) }))

/** What the service has taken. */
let homework: HomeworkPublishBody[]
/** What becomes of the next messages; all others are taken. */
let replies: ('taken' | 'refused' | 'lost')[]
let sets: number
let scope = effectScope()

beforeEach(() => {
  setActivePinia(createPinia())
  told.length = sets = 0
  homework = []
  replies = []
  vi.spyOn(teacher, 'getClassLists').mockReturnValue(new Promise(() => {}))
  vi.spyOn(teacher, 'userTaskSave').mockResolvedValue(undefined as never)
  vi.spyOn(teacher, 'homeworkList').mockImplementation(async () => ({ list: { data: homework } }) as never)
  vi.spyOn(teacher, 'addTask').mockImplementation(async (body) => {
    const reply = replies.shift() ?? 'taken'
    if (reply !== 'refused')
      homework.push(body)
    if (reply !== 'taken')
      throw new Error(reply)
    return undefined as never
  })
  // Each set can be told from all others.
  vi.spyOn(questions, 'questionsFor').mockImplementation(async () => ({ ...emptyQa(), answers: [String(++sets)] }))
})

afterEach(() => scope.stop())

/** A homework for three days, looked through and ready to go. */
async function ready() {
  scope = effectScope()
  const work = scope.run(usePublishWork)!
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

  // The same once more is another homework.
  work.startAnew()
  expect(work.selectedTaskList.value).toEqual([])
  work.checkInformation()
  work.add('kszy', { options: { text: '背口诀' } } as OralCfg, '')
  await work.makeQuestions()
  await work.confirmPublish()
  expect(homework).toHaveLength(6)
})

it.each(['refused', 'lost'] as const)('goes on after a message that was %s, whatever was changed meanwhile', async (reply) => {
  const work = await ready()
  replies = ['taken', reply]
  await work.confirmPublish()
  expect(told.at(-1)).toBe('发布失败，请稍后再试！')
  expect(work.currentSteps.value).toBe(2)

  work.updateAbacusStyles({ abacusStyle: 'yellow' })
  await work.exchange(work.selectedTaskList.value[0]!)
  work.targets.toggle(7)
  work.targets.toggle(7)
  work.currentSteps.value = 1
  await work.makeQuestions()
  await work.confirmPublish()
  expect(homework.map(({ start_time }) => start_time.slice(8, 10))).toEqual(['23', '24', '25'])
  expect(new Set(sent()).size).toBe(3)
  expect(told.at(-1)).toBe('发布成功')
})

it('sends nothing when a day gets no questions', async () => {
  const work = await ready()
  vi.mocked(questions.questionsFor).mockRejectedValueOnce(new Error('没有符合条件的题目'))
  await work.confirmPublish()
  expect(told).toContain('没有符合条件的题目')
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
