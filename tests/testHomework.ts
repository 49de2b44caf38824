/** Creates homework for the account student1. */
import type { Page } from '@playwright/test'
import type { State } from '../service/state'
import type { TaskRow } from '../src/config/exercise'
import type { HomeworkSubmission } from '../src/config/service'
import { createSubmission, oralTask } from '../service/testing'
import { studentCalls, teacherCalls } from '../src/config/service'
import { signInToService } from './signIn'

export { oralTask } from '../service/testing'

/** Returns all data that the training service has stored. */
export const getServiceData = async (page: Page): Promise<State> => (await page.request.get('/api/_state')).json()

/**
 * Returns a task with add-subtract questions. Each question is a list of operands: `['9', '-5']` is 9-5. The child
 * types the answers on a keypad.
 */
export function createAddSubtractTask(title: string, ...questions: string[][]): TaskRow {
  return {
    mode: 'plminusV2',
    title: `${title} · 随机题型 · 看珠算`,
    status: 'normal',
    data: { exerciseMode: 'plminusV2', calcType: 'watchbeadcal', gameType: 'practice', numberOfQuestion: questions.length, options: { columnRow: 'row' } },
    exercise: { ...oralTask.exercise, questions, answers: questions.map(question => `${question.reduce((sum, operand) => sum + Number(operand), 0)}`) },
  }
}

/** Publishes a homework for student1, signed in as the teacher of this student. */
export async function publishHomework(page: Page, title: string, ...tasks: TaskRow[]): Promise<void> {
  const { accounts, classes } = await getServiceData(page)
  const { id, classes_id: classId } = accounts.find(({ account }) => account === 'student1')!
  const { account } = accounts.find(({ id }) => id === classes.find(({ id }) => id === classId)!.teacher_id)!
  const { callService } = await signInToService(page, account)
  await callService(teacherCalls.addTask, { title, target_student: { classId, student: [id] }, start_time: '2024-01-01 00:00:00', end_time: '2099-01-01 00:00:00', ruls: 'once', arrange_week: [], selected_task_list: tasks })
}

/** Submits a task of the newest homework as student1. Returns the id of the student's homework. */
export async function submitTask(page: Page, taskIndex: number, userAnswers: string[], result: Partial<HomeworkSubmission> = {}): Promise<number> {
  const { homework, studentHomework } = await getServiceData(page)
  const { id } = studentHomework.at(-1)!
  const { callService } = await signInToService(page, 'student1')
  const submission = createSubmission({ ...homework.at(-1)!, id }, taskIndex, { student_homework_content: { userAnswers, userAnswers1: [] }, ...result })
  await callService(studentCalls.postStudentHomework, submission)
  return id
}
