/** Handlers for the homework of a teacher, who publishes, reviews and withdraws it. */
import type { TeacherHandlers } from './handlerTypes'
import type { HomeworkToPublish } from './homework'
import type { Account, Homework, State } from './state'
import { memoize } from 'es-toolkit'
import { maxTitleLength } from '@/utils/homework/publishSettings'
import { findClassOfTeacher, getStudentsOfClass } from './classes'
import { findHomeworkOfTeacher, findStudentHomeworkForTeacher, getHomeworkStatus, homeworkNotFoundMessage, homeworkStatus, publishHomework } from './homework'
import { calculateHomeworkStatistics } from './statistics'
import { addDays, countDaysBetween, formatTimestamp, getDateOfTimestamp } from './timestamps'
import { getRequestedPage, rejectRequest, validateId, validateList, validateObject, validateOption, validateTask, validateText, validateTimestamp, validateWholeNumber } from './validation'

/** Status code in a request for homework with any status. */
const allHomework = 0

type PublishRequest = Parameters<TeacherHandlers['addTask']>[1]

/** Reads the students who get a homework. All of them must be in the class. */
function readStudentIds(value: unknown, state: State, classId: number): number[] {
  const memberIds = new Set(getStudentsOfClass(state, classId).map(student => student.id))
  const studentIds = [...new Set(validateList(value, validateId, '请勾选学生'))]
  if (!studentIds.length)
    rejectRequest('请勾选学生')
  if (studentIds.some(studentId => !memberIds.has(studentId)))
    rejectRequest('有学生已不在该班级，请重新勾选')
  return studentIds
}

/** Reads the homework that a teacher wants to publish. Invalid fields are rejected. */
function readHomeworkToPublish(request: PublishRequest, state: State, teacher: Account): Omit<HomeworkToPublish, 'message_id'> {
  validateOption(request.ruls, ['once'])
  const target = validateObject(request.target_student, '请选择班级')
  const classId = findClassOfTeacher(state, teacher, target.classId).id
  const studentIds = readStudentIds(target.student, state, classId)
  const tasks = validateList(request.selected_task_list, validateTask, '请先添加作业', 100)
  if (!tasks.length)
    rejectRequest('请先添加作业')
  const title = validateText(request.title, `请输入作业标题，最多${maxTitleLength}个字`, maxTitleLength)
  const start_time = validateTimestamp(request.start_time)
  const end_time = validateTimestamp(request.end_time)
  if (end_time < start_time)
    rejectRequest('结束时间不能早于开始时间')
  if (end_time < formatTimestamp())
    rejectRequest('结束时间已过，请重新选择')
  return { teacher_id: teacher.id, classes_id: classId, students: studentIds, title, start_time, end_time, tasks }
}

export function createTeacherHomeworkHandlers(state: State) {
  const getStudentName = (studentId: number) => state.accounts.find(account => account.id === studentId)!.name
  const getClassName = (homework: Homework) => state.classes.find(schoolClass => schoolClass.id === homework.classes_id)!.name
  /** Returns all students' copies of a homework. The list can be cached, because publishing creates all of them. */
  const getCopies = memoize((homework: Homework) => state.studentHomework.filter(copy => copy.homework_id === homework.id))
  const getCopiesWithStatistics = (homework: Homework) => getCopies(homework).map(copy => ({ copy, statistics: calculateHomeworkStatistics(homework, copy) }))
  /** `studen_count` is the number of students who got the homework, not of all students in the class. */
  const getClassInfo = (homework: Homework) => ({
    classes_name: getClassName(homework),
    studen_count: getCopies(homework).length,
  })
  /** Returns a filter that finds homework by the name of the class, or by the name of a student who got it. */
  const createSearchFilter = (searchText: string) => {
    const studentIds = new Set(state.accounts.filter(account => account.name.includes(searchText)).map(account => account.id))
    const homeworkIds = new Set(state.studentHomework.filter(copy => studentIds.has(copy.student_id)).map(copy => copy.homework_id))
    return (homework: Homework) => homeworkIds.has(homework.id) || getClassName(homework).includes(searchText)
  }
  const createListRow = (homework: Homework) => {
    const studentCopies = getCopiesWithStatistics(homework)
    return {
      id: homework.id,
      title: homework.title,
      start_time: homework.start_time,
      end_time: homework.end_time,
      classes: getClassInfo(homework),
      notCount: studentCopies.filter(({ statistics }) => !statistics.done).length,
      notCommentCount: studentCopies.filter(({ copy, statistics }) => statistics.done && !copy.comment).length,
    }
  }

  return {
    addTask(teacher, request) {
      const message_id = request.message_id === undefined ? undefined : validateText(request.message_id, '作业编号有误，请重试')
      // The device repeats the request if the first reply was lost. In this case, the homework is already published.
      if (message_id && state.homework.some(homework => homework.teacher_id === teacher.id && homework.message_id === message_id && !homework.withdrawn))
        return
      publishHomework(state, { ...readHomeworkToPublish(request, state, teacher), message_id })
    },
    homeworkList(teacher, request) {
      const status = request.status === undefined ? allHomework : validateOption(validateWholeNumber(request.status), [allHomework, ...Object.values(homeworkStatus)])
      const searchText = typeof request.key === 'string' ? request.key.trim() : ''
      const homeworkWithStatus = state.homework.filter(homework =>
        homework.teacher_id === teacher.id && !homework.withdrawn && (status === allHomework || getHomeworkStatus(homework) === status))
      const matchingHomework = searchText ? homeworkWithStatus.filter(createSearchFilter(searchText)) : homeworkWithStatus
      const homeworkPage = getRequestedPage(matchingHomework.reverse(), request)
      return { list: { ...homeworkPage, data: homeworkPage.data.map(createListRow) } }
    },
    homeworkDetail(teacher, request) {
      const homework = findHomeworkOfTeacher(state, teacher, request.id)
      const { id, classes_id, title, start_time, end_time, subHomework } = homework
      return {
        id,
        classes_id,
        classes: getClassInfo(homework),
        title,
        status: getHomeworkStatus(homework),
        start_time,
        end_time,
        ruls: 'once',
        subHomework,
        studentHomework: getCopiesWithStatistics(homework).map(({ copy, statistics }) => ({ id: copy.id, student_id: copy.student_id, done: statistics.done })),
      }
    },
    getStudentList(teacher, request) {
      const homework = findHomeworkOfTeacher(state, teacher, request.homework_id)
      const rows = getCopiesWithStatistics(homework).map(({ copy, statistics }) => ({
        id: copy.id,
        student_id: copy.student_id,
        nickname: getStudentName(copy.student_id),
        done_time: statistics.done_time,
        incorrectTotalCount: statistics.incorrectTotalCount,
        correctRate: statistics.correctRate,
        comment: copy.comment,
      }))
      return { list: getRequestedPage(rows, request) }
    },
    viewStudentDetail(teacher, request) {
      const { copy, homework } = findStudentHomeworkForTeacher(state, teacher, request.id)
      if (copy.student_id !== validateId(request.student_id))
        rejectRequest(homeworkNotFoundMessage)
      return {
        homework: { title: homework.title },
        subHomework: homework.subHomework,
        studentSubHomework: [...copy.submissions],
        totalTime: calculateHomeworkStatistics(homework, copy).totalTime,
      }
    },
    homeworkCancel(teacher, request) {
      state.change('homework', findHomeworkOfTeacher(state, teacher, request.id), { withdrawn: true })
    },
    /**
     * Publishes the tasks again as a new homework that starts today and lasts as many days as the old homework. The old
     * homework and its results remain.
     */
    redoHomework(teacher, request) {
      const homework = findHomeworkOfTeacher(state, teacher, request.id)
      const memberIds = new Set(getStudentsOfClass(state, homework.classes_id).map(student => student.id))
      const studentIds = getCopiesWithStatistics(homework).map(({ copy }) => copy.student_id).filter(id => memberIds.has(id))
      if (!studentIds.length)
        rejectRequest('这些学生都已不在该班级，无法重新发布')
      const now = formatTimestamp()
      const days = countDaysBetween(homework.start_time, now)
      const end_time = addDays(homework.end_time, days)
      publishHomework(state, {
        teacher_id: teacher.id,
        classes_id: homework.classes_id,
        students: studentIds,
        title: homework.title,
        start_time: addDays(homework.start_time, days),
        // The end keeps its time of day, such as noon. If this would be earlier than now, the homework ends tonight.
        end_time: end_time < now ? `${getDateOfTimestamp(now)} 23:59:59` : end_time,
        tasks: homework.subHomework.map(task => task.homework_content),
      })
    },
  } satisfies Partial<TeacherHandlers>
}
