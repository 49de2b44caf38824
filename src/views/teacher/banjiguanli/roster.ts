/*
 * Fetches the students of a class by its id; if the request rejects, so does `withStudents`, and
 * its caller handles that.
 */
import type { Student } from '@/config/service'
import { teacher } from '@/api'

export interface OpenClass {
  id: number
  name: string
  /** Undefined if the students couldn't be loaded. */
  students?: Student[]
}

export async function withStudents({ id, name }: OpenClass): Promise<Required<OpenClass>> {
  return { id, name, students: (await teacher.classDetail({ id: String(id) })).info.student }
}
export const studentsFailed = '获取学生列表失败，请稍后再试！'
