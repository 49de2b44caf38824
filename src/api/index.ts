import { desktopBaseUrl, serviceRoot } from '@/config/buildSettings'
import { classroomCalls, studentCalls, teacherCalls, testpaperCalls } from '@/config/service'
import { calls } from './calls'

export const student = calls(studentCalls)
export const teacher = calls(teacherCalls)
export const classroom = calls(classroomCalls, desktopBaseUrl)
export const testpaper = {
  ...calls(testpaperCalls, desktopBaseUrl),
  ...calls({ submitQa: testpaperCalls.submitQa }, serviceRoot),
}
