import type { Student } from '@/config/service'
import { teacher } from '@/api'

/** A class whose students are on show. */
export interface OpenClass {
  id: number
  name: string
  /** Missing when they didn't come. */
  students?: Student[]
}

export async function withStudents({ id, name }: OpenClass) {
  return { id, name, students: (await teacher.classDetail({ id: String(id) })).info.student }
}
export const studentsFailed = '获取学生列表失败，请稍后再试！'
