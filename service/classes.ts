/** Handlers for the classes of a teacher, their students, and the statistics of the students. */
import type { TeacherHandlers } from './handlerTypes'
import type { Account, State } from './state'
import { timeFormat } from '@/utils/dates'
import { createId, defaultFields } from './state'
import { getHomeworkResults, summarizeHomeworkResults } from './statistics'
import { getRequestedPage, rejectRequest, validateId, validateList, validateOption, validatePeriod, validateText } from './validation'

export const getStudentsOfClass = (state: State, classId: number): Account[] => state.accounts.filter(account => account.classes_id === classId)

const getClassesOfTeacher = (state: State, teacher: Account) => state.classes.filter(schoolClass => schoolClass.teacher_id === teacher.id && !schoolClass.closed)

export function findClassOfTeacher(state: State, teacher: Account, uncheckedId: unknown): State['classes'][number] {
  const classId = validateId(uncheckedId)
  return getClassesOfTeacher(state, teacher).find(schoolClass => schoolClass.id === classId) ?? rejectRequest('找不到该班级，请刷新后重试')
}

export function findStudentOfTeacher(state: State, teacher: Account, uncheckedId: unknown): Account {
  const studentId = validateId(uncheckedId)
  const classIds = new Set(getClassesOfTeacher(state, teacher).map(schoolClass => schoolClass.id))
  return state.accounts.find(account => account.id === studentId && classIds.has(account.classes_id)) ?? rejectRequest('找不到该学生，请刷新后重试')
}

/** Returns the results of the homework that a student had from this teacher during a period. */
function getHomeworkInPeriod(state: State, teacher: Account, studentId: number, { from, to }: ReturnType<typeof validatePeriod>) {
  return getHomeworkResults(state, studentId).filter(({ homework }) =>
    // A homework that ends at 00:00 belongs to the day before, so compare its end with `>`, not with `>=`.
    homework.teacher_id === teacher.id && homework.start_time <= to && homework.end_time > from)
}

export function createSchoolClassHandlers(state: State) {
  const getClassName = (student: Account) => state.classes.find(schoolClass => schoolClass.id === student.classes_id)!.name
  const moveToClass = (student: Account, classId: number) => state.change('accounts', student, { classes_id: classId })
  const checkNewName = (teacher: Account, value: unknown, ignoredClassId?: number) => {
    const name = validateText(value, '请输入班级名称，最多20个字', 20)
    return getClassesOfTeacher(state, teacher).some(schoolClass => schoolClass.name === name && schoolClass.id !== ignoredClassId) ? rejectRequest('已有同名班级，请换一个名称') : name
  }
  return {
    getClassLists: (teacher, request) => ({
      lists: getRequestedPage(getClassesOfTeacher(state, teacher).map(({ id, name }) => ({ id, name, studentCount: getStudentsOfClass(state, id).length })), request),
    }),
    addClass(teacher, request) {
      const name = checkNewName(teacher, request.name)
      state.add('classes', { ...defaultFields.classes(), id: createId(state), teacher_id: teacher.id, name })
    },
    editClass(teacher, request) {
      const schoolClass = findClassOfTeacher(state, teacher, request.id)
      state.change('classes', schoolClass, { name: checkNewName(teacher, request.name, schoolClass.id) })
    },
    delClass(teacher, request) {
      for (const schoolClass of validateList(request.id, uncheckedId => findClassOfTeacher(state, teacher, uncheckedId))) {
        getStudentsOfClass(state, schoolClass.id).forEach(student => moveToClass(student, 0))
        state.change('classes', schoolClass, { closed: true })
      }
    },
    classDetail: (teacher, request) => ({
      info: {
        student: getStudentsOfClass(state, findClassOfTeacher(state, teacher, request.id).id).map(({ id, name, account, avatar }) => ({ id, nickname: name, account, avatar })),
      },
    }),
    addStudent(teacher, request) {
      const schoolClass = findClassOfTeacher(state, teacher, request.classes_id)
      const account = validateText(request.account, '请输入学生账号')
      const student = state.accounts.find(candidate => candidate.side === 'student' && candidate.account === account) ?? rejectRequest('没有这个学生账号，请核对后重试')
      if (student.classes_id)
        rejectRequest(student.classes_id === schoolClass.id ? '该学生已在本班' : '该学生已在其他班级，请先从原班级移除')
      moveToClass(student, schoolClass.id)
    },
    editStudent(teacher, request) {
      const student = findStudentOfTeacher(state, teacher, request.id)
      state.change('accounts', student, { name: validateText(request.nickname, '请输入学生姓名，最多20个字', 20) })
    },
    delStudent(teacher, request) {
      validateList(request.id, uncheckedId => findStudentOfTeacher(state, teacher, uncheckedId)).forEach(student => moveToClass(student, 0))
    },
    studentClassList: teacher => ({
      list: getClassesOfTeacher(state, teacher).map(({ id, name }) => ({ id, name, student: getStudentsOfClass(state, id).map(student => ({ id: student.id, nickname: student.name })) })),
    }),

    viewStudents(teacher, request) {
      const requestedPeriod = validatePeriod(request)
      const searchText = typeof request.key === 'string' ? request.key.trim() : ''
      const matchingStudents = getClassesOfTeacher(state, teacher)
        .flatMap(schoolClass => getStudentsOfClass(state, schoolClass.id))
        .filter(student => student.name.includes(searchText) || getClassName(student).includes(searchText))
      const studentPage = getRequestedPage(matchingStudents, request)
      return {
        list: {
          ...studentPage,
          data: studentPage.data.map(student => ({
            id: student.id,
            nickname: student.name,
            classes_name: getClassName(student),
            ...summarizeHomeworkResults(getHomeworkInPeriod(state, teacher, student.id, requestedPeriod)),
          })),
        },
      }
    },
    viewStudentStatistical(teacher, request) {
      const student = findStudentOfTeacher(state, teacher, request.id)
      return { nickname: student.name, classes_name: getClassName(student), ...summarizeHomeworkResults(getHomeworkInPeriod(state, teacher, student.id, validatePeriod(request))) }
    },
    viewStudentSituation(teacher, request) {
      const student = findStudentOfTeacher(state, teacher, request.student_id)
      const commentFilter = validateOption(request.is_comment ?? '', ['', '0', '1'])
      const homeworkList = getHomeworkInPeriod(state, teacher, student.id, validatePeriod(request)).filter(({ copy }) => !commentFilter || (commentFilter === '1') === Boolean(copy.comment))
      return {
        list: getRequestedPage(homeworkList.map(({ copy, homework, statistics: { first, last, ...statistics } }) => ({
          id: copy.id,
          student_id: student.id,
          nickname: student.name,
          title: homework.title,
          comment: copy.comment,
          ...statistics,
          totalTime: timeFormat(statistics.totalTime),
          firstTotalTime: timeFormat(statistics.firstTotalTime),
        })), request),
      }
    },
  } satisfies Partial<TeacherHandlers>
}
