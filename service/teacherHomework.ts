/** Handlers for the homework of a teacher, who publishes, reviews and withdraws it. */
import type { Database } from './database'
import type { TeacherHandlers } from './handlerTypes'
import type { HomeworkToPublish } from './homework'
import type { Account, StudentHomework } from './schema'
import { sumBy } from 'es-toolkit'
import { maxTitleLength } from '@/utils/homework/publishSettings'
import { containsSearchText, findClassOfTeacher, getStudentsOfClass } from './classes'
import { findHomeworkOfTeacher, findStudentHomeworkForTeacher, getSubmissions, getTasks, homeworkNotFoundMessage, homeworkStatus, publishHomework, statusExpression } from './homework'
import { selectRequestedPage } from './pages'
import { addStatistics } from './statistics'
import { addDays, countDaysBetween, formatTimestamp, getDateOfTimestamp } from './timestamps'
import { rejectRequest, validateId, validateList, validateObject, validateOption, validateTask, validateText, validateTimestamp, validateWholeNumber } from './validation'

/** Status code in a request for homework with any status. */
const allHomework = 0

type PublishRequest = Parameters<TeacherHandlers['addTask']>[1]

/** Reads the students who get a homework. All of them must be in the class. */
function readStudentIds(value: unknown, database: Database, classId: number): number[] {
  const memberIds = new Set(getStudentsOfClass(database, classId).map(student => student.id))
  const studentIds = [...new Set(validateList(value, validateId, '请勾选学生'))]
  if (!studentIds.length)
    rejectRequest('请勾选学生')
  if (studentIds.some(studentId => !memberIds.has(studentId)))
    rejectRequest('有学生已不在该班级，请重新勾选')
  return studentIds
}

/** Reads the homework that a teacher wants to publish. Invalid fields are rejected. */
function readHomeworkToPublish(request: PublishRequest, database: Database, teacher: Account): Omit<HomeworkToPublish, 'message_id'> {
  validateOption(request.ruls, ['once'])
  const target = validateObject(request.target_student, '请选择班级')
  const classId = findClassOfTeacher(database, teacher, target.classId).id
  const studentIds = readStudentIds(target.student, database, classId)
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

interface HomeworkListRow { id: number, title: string, start_time: string, end_time: string, classes_name: string }

/**
 * Selects the homework of a teacher that has the status `:status`. Finds `:searchText` in the name of the class, and in
 * the names of the students who got the homework.
 */
const homeworkListQuery = `
  SELECT homework.id, homework.title, homework.start_time, homework.end_time, classes.name AS classes_name
  FROM homework JOIN classes ON classes.id = homework.classes_id
  WHERE homework.teacher_id = :teacher_id AND NOT homework.withdrawn
    AND (:status = ${allHomework} OR ${statusExpression} = :status)
    AND (
      ${containsSearchText('classes.name')}
      OR EXISTS (
        SELECT 1 FROM studentHomework JOIN accounts ON accounts.id = studentHomework.student_id
        WHERE studentHomework.homework_id = homework.id AND ${containsSearchText('accounts.name')}
      )
    )
  ORDER BY homework.id DESC`

/** Selects the copies of all students who got the homework `:homework_id`, with the names of the students. */
const studentCopiesQuery = `
  SELECT studentHomework.*, accounts.name AS nickname
  FROM studentHomework JOIN accounts ON accounts.id = studentHomework.student_id
  WHERE studentHomework.homework_id = :homework_id ORDER BY studentHomework.id`

export function createTeacherHomeworkHandlers(database: Database) {
  /** Returns the copies of all students who got a homework. */
  const getCopiesWithStatistics = (homework_id: number) => addStatistics(database, database.selectAll<StudentHomework>(studentCopiesQuery, { homework_id }))

  return {
    addTask(teacher, request) {
      const message_id = request.message_id === undefined ? undefined : validateText(request.message_id, '作业编号有误，请重试')
      // The device repeats the request if the first reply was lost. In this case, the homework is already published.
      const publishedHomework = message_id && database.selectFirst(
        'SELECT id FROM homework WHERE teacher_id = :teacher_id AND message_id = :message_id AND NOT withdrawn',
        { teacher_id: teacher.id, message_id },
      )
      if (!publishedHomework)
        publishHomework(database, { ...readHomeworkToPublish(request, database, teacher), message_id })
    },
    homeworkList(teacher, request) {
      const status = request.status === undefined ? allHomework : validateOption(validateWholeNumber(request.status), [allHomework, ...Object.values(homeworkStatus)])
      const searchText = typeof request.key === 'string' ? request.key.trim() : ''
      const homeworkPage = selectRequestedPage<HomeworkListRow>(database, request, homeworkListQuery, { teacher_id: teacher.id, status, searchText, now: formatTimestamp() })
      return {
        list: {
          ...homeworkPage,
          data: homeworkPage.data.map(({ classes_name, ...homework }) => {
            const copies = getCopiesWithStatistics(homework.id)
            return {
              ...homework,
              classes: { classes_name, studen_count: copies.length },
              notCount: copies.filter(({ statistics }) => !statistics.done).length,
              notCommentCount: copies.filter(({ comment, statistics }) => statistics.done && !comment).length,
            }
          }),
        },
      }
    },
    homeworkDetail(teacher, request) {
      const { id, classes_id, title, status, start_time, end_time } = findHomeworkOfTeacher(database, teacher, request.id)
      const { classes_name } = database.selectFirst<{ classes_name: string }>('SELECT name AS classes_name FROM classes WHERE id = :classes_id', { classes_id })!
      const copies = getCopiesWithStatistics(id)
      return {
        id,
        classes_id,
        classes: { classes_name, studen_count: copies.length },
        title,
        status,
        start_time,
        end_time,
        ruls: 'once',
        subHomework: getTasks(database, id),
        studentHomework: copies.map(({ id, student_id, statistics }) => ({ id, student_id, done: statistics.done })),
      }
    },
    getStudentList(teacher, request) {
      const homework = findHomeworkOfTeacher(database, teacher, request.homework_id)
      const copyPage = selectRequestedPage<StudentHomework & { nickname: string }>(database, request, studentCopiesQuery, { homework_id: homework.id })
      return {
        list: {
          ...copyPage,
          data: addStatistics(database, copyPage.data).map(({ id, student_id, nickname, comment, statistics: { done_time, incorrectTotalCount, correctRate } }) =>
            ({ id, student_id, nickname, done_time, incorrectTotalCount, correctRate, comment })),
        },
      }
    },
    viewStudentDetail(teacher, request) {
      const { copy, homework } = findStudentHomeworkForTeacher(database, teacher, request.id)
      if (copy.student_id !== validateId(request.student_id))
        rejectRequest(homeworkNotFoundMessage)
      const studentSubHomework = getSubmissions(database, copy.id)
      return {
        homework: { title: homework.title },
        subHomework: getTasks(database, homework.id),
        studentSubHomework,
        totalTime: sumBy(studentSubHomework, submission => submission.duration),
      }
    },
    homeworkCancel(teacher, request) {
      database.update('homework', findHomeworkOfTeacher(database, teacher, request.id).id, { withdrawn: true })
    },
    /**
     * Publishes the tasks again as a new homework that starts today and lasts as many days as the old homework. The old
     * homework and its results remain.
     */
    redoHomework(teacher, request) {
      const homework = findHomeworkOfTeacher(database, teacher, request.id)
      const students = database.selectAll<{ id: number }>(`
        SELECT accounts.id FROM studentHomework JOIN accounts ON accounts.id = studentHomework.student_id
        WHERE homework_id = :id AND accounts.classes_id = :classes_id ORDER BY studentHomework.id
      `, { id: homework.id, classes_id: homework.classes_id })
      if (!students.length)
        rejectRequest('这些学生都已不在该班级，无法重新发布')
      const now = formatTimestamp()
      const days = countDaysBetween(homework.start_time, now)
      const end_time = addDays(homework.end_time, days)
      publishHomework(database, {
        teacher_id: teacher.id,
        classes_id: homework.classes_id,
        students: students.map(({ id }) => id),
        title: homework.title,
        start_time: addDays(homework.start_time, days),
        // The end keeps its time of day, such as noon. If this would be earlier than now, the homework ends tonight.
        end_time: end_time < now ? `${getDateOfTimestamp(now)} 23:59:59` : end_time,
        tasks: getTasks(database, homework.id).map(task => task.homework_content),
      })
    },
  } satisfies Partial<TeacherHandlers>
}
