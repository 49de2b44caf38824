import { desktopBase, serviceRoot } from '@/config/build'
import { classroomCalls, studentCalls, teacherCalls, testpaperCalls } from '@/config/service'
import { calls } from './calls'

export const student = calls(studentCalls)
export const teacher = calls(teacherCalls)
export const classroom = calls(classroomCalls, desktopBase)
export const testpaper = {
  ...calls(testpaperCalls, desktopBase),
  ...calls({ submitQa: testpaperCalls.submitQa }, serviceRoot),
}
