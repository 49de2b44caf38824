import { desktopBaseUrl, serviceRoot } from '@/config/buildSettings'
import { classroomCalls, studentCalls, teacherCalls, testpaperCalls } from '@/config/service'
import { createServiceFunctions } from './serviceFunctions'

export const student = createServiceFunctions(studentCalls)
export const teacher = createServiceFunctions(teacherCalls)
export const classroom = createServiceFunctions(classroomCalls, desktopBaseUrl)
export const testpaper = {
  ...createServiceFunctions(testpaperCalls, desktopBaseUrl),
  ...createServiceFunctions({ submitQa: testpaperCalls.submitQa }, serviceRoot),
}
