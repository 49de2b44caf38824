import type { Student } from '@/config/service'
import { teacher } from '@/api'

export interface ClassWithStudents {
  id: number
  name: string
  /** Undefined if the students haven't been loaded, or couldn't be loaded. */
  students?: Student[]
}

export async function fetchClassWithStudents({ id, name }: Pick<ClassWithStudents, 'id' | 'name'>): Promise<Required<ClassWithStudents>> {
  return { id, name, students: (await teacher.classDetail({ id: String(id) })).info.student }
}
export const studentsErrorMessage = '获取学生列表失败，请稍后再试！'
