/** Handlers for homework: teachers publish and review homework, and students submit their answers. */
import type { StudentHandlers, TeacherHandlers } from './handlerTypes'
import type { Account, Homework, State, StudentHomework } from './state'
import type { TaskRow } from '@/config/exercise'
import { memoize } from 'es-toolkit'
import { maxTitleLength } from '@/utils/homework/publishSettings'
import { createAttemptIfNew, isLaterAttempt } from './attempts'
import { findClassOfTeacher, getStudentsOfClass } from './classes'
import { createId, defaultFields } from './state'
import { calculateHomeworkStatistics, getHomeworkResults } from './statistics'
import { addDays, countDaysBetween, formatTimestamp, getDateOfTimestamp } from './timestamps'
import { getPage, rejectRequest, validateAnswers, validateId, validateList, validateObject, validateOption, validateSeconds, validateTask, validateText, validateTimestamp, validateWholeNumber } from './validation'

/** A homework before its publication. `students` are the ids of the students who get it. */
interface HomeworkToPublish extends Pick<Homework, 'teacher_id' | 'classes_id' | 'title' | 'start_time' | 'end_time' | 'message_id'> {
  students: number[]
  tasks: TaskRow[]
}

/** Publishes a homework. Each student gets a copy, which stores the student's submissions and the teacher's comment. */
export function publishHomework(state: State, { students: studentIds, tasks, ...settings }: HomeworkToPublish): { homework: Homework, copies: StudentHomework[] } {
  const homework: Homework = {
    ...defaultFields.homework(),
    id: createId(state),
    ...settings,
    subHomework: tasks.map(homework_content => ({ id: createId(state), homework_content })),
  }
  state.add('homework', homework)
  const copies = studentIds.map((student_id): StudentHomework => ({ ...defaultFields.studentHomework(), id: createId(state), homework_id: homework.id, student_id }))
  state.add('studentHomework', ...copies)
  return { homework, copies }
}

const running = 1
const notStarted = 2
const expired = 3

function getStatus({ start_time, end_time }: Homework): number {
  const now = formatTimestamp()
  return now < start_time ? notStarted : now > end_time ? expired : running
}

const notFoundMessage = '找不到该作业，请刷新后重试'

function findOwnHomework(state: State, teacher: Account, uncheckedId: unknown): Homework {
  const homeworkId = validateId(uncheckedId)
  return state.homework.find(homework => homework.id === homeworkId && homework.teacher_id === teacher.id && !homework.withdrawn) ?? rejectRequest(notFoundMessage)
}

/** Finds a student's copy of a homework, and the homework. Rejects the request if this teacher has no such homework. */
export function findStudentCopyForTeacher(state: State, teacher: Account, uncheckedId: unknown): { copy: StudentHomework, homework: Homework } {
  const copyId = validateId(uncheckedId)
  const copy = state.studentHomework.find(candidate => candidate.id === copyId) ?? rejectRequest(notFoundMessage)
  return { copy, homework: findOwnHomework(state, teacher, copy.homework_id) }
}

export function createStudentHomeworkHandlers(state: State) {
  const getStartedHomework = (student: Account) => getHomeworkResults(state, student.id).filter(({ homework }) => getStatus(homework) !== notStarted)
  const findStartedHomework = (student: Account, uncheckedId: unknown) => {
    const copyId = validateId(uncheckedId)
    return getStartedHomework(student).find(({ copy }) => copy.id === copyId) ?? rejectRequest(notFoundMessage)
  }
  return {
    getStudentHomeworks(student, request) {
      const status = validateOption(String(request.expired), ['0', '1']) === '1' ? expired : running
      return {
        list: getPage(getStartedHomework(student).filter(({ homework }) => getStatus(homework) === status).map(({ homework, copy, statistics }) => ({
          id: copy.id,
          title: homework.title,
          start_time: homework.start_time,
          end_time: homework.end_time,
          done: statistics.done,
          correctRate: statistics.correctRate,
          done_time: statistics.done_time,
          comment: copy.comment,
        })), request),
      }
    },
    getStudentHomework(student, request) {
      const { homework, copy, statistics: { done, totalTime, correctRate, done_time } } = findStartedHomework(student, request.id)
      return {
        id: copy.id,
        homework: { title: homework.title, end_time: homework.end_time },
        subHomework: homework.subHomework,
        studentSubHomework: [...copy.submissions],
        done,
        comment: copy.comment,
        totalTime,
        correctRate,
        done_time,
      }
    },
    postStudentHomework(student, request) {
      const { homework, copy } = findStartedHomework(student, request.student_homework_id)
      const sub_homework_id = validateId(request.sub_homework_id)
      const task = homework.subHomework.find(task => task.id === sub_homework_id) ?? rejectRequest('作业中没有这一项，请刷新后重试')
      const { questions, questions1 } = task.homework_content.exercise
      const attempt = createAttemptIfNew(copy.submissions, request, {
        sub_homework_id,
        duration: validateSeconds(request.duration),
        correct_count: validateWholeNumber(request.correct_count),
        incorrect_count: validateWholeNumber(request.incorrect_count),
        student_homework_content: validateAnswers(request.student_homework_content, questions.map((operands, index) => Math.max(operands.length, questions1?.[index]?.length ?? 0))),
      })
      if (attempt) {
        // If the device was offline, the attempt arrives late. Insert it before later attempts at the same task.
        const laterAttemptIndex = copy.submissions.findIndex(otherAttempt => otherAttempt.sub_homework_id === sub_homework_id && isLaterAttempt(otherAttempt, attempt))
        const submissions = [...copy.submissions]
        submissions.splice(laterAttemptIndex < 0 ? submissions.length : laterAttemptIndex, 0, attempt)
        state.change('studentHomework', copy, { submissions })
      }
      return { done: calculateHomeworkStatistics(homework, copy).done }
    },
  } satisfies Partial<StudentHandlers>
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
  return {
    addTask(teacher, request) {
      const message_id = request.message_id === undefined ? undefined : validateText(request.message_id, '作业编号有误，请重试')
      // The device repeats the request if the first reply was lost. In this case, the homework is already published.
      if (message_id && state.homework.some(homework => homework.teacher_id === teacher.id && homework.message_id === message_id && !homework.withdrawn))
        return
      validateOption(request.ruls, ['once'])
      const target = validateObject(request.target_student, '请选择班级')
      const classes_id = findClassOfTeacher(state, teacher, target.classId).id
      const memberIds = new Set(getStudentsOfClass(state, classes_id).map(student => student.id))
      const studentIds = [...new Set(validateList(target.student, validateId, '请勾选学生'))]
      if (!studentIds.length)
        rejectRequest('请勾选学生')
      if (studentIds.some(studentId => !memberIds.has(studentId)))
        rejectRequest('有学生已不在该班级，请重新勾选')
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
      publishHomework(state, { teacher_id: teacher.id, classes_id, students: studentIds, title, start_time, end_time, tasks, message_id })
    },
    homeworkList(teacher, request) {
      const status = request.status === undefined ? 0 : validateOption(validateWholeNumber(request.status), [0, running, notStarted, expired])
      const searchText = typeof request.key === 'string' ? request.key.trim() : ''
      const matchingHomework = state.homework
        .filter(homework => homework.teacher_id === teacher.id && !homework.withdrawn && (!status || getStatus(homework) === status))
        .filter(searchText ? createSearchFilter(searchText) : () => true)
        .reverse()
      const homeworkPage = getPage(matchingHomework, request)
      return {
        list: {
          ...homeworkPage,
          data: homeworkPage.data.map((homework) => {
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
          }),
        },
      }
    },
    homeworkDetail(teacher, request) {
      const homework = findOwnHomework(state, teacher, request.id)
      const { id, classes_id, title, start_time, end_time, subHomework } = homework
      return {
        id,
        classes_id,
        classes: getClassInfo(homework),
        title,
        status: getStatus(homework),
        start_time,
        end_time,
        ruls: 'once',
        subHomework,
        studentHomework: getCopiesWithStatistics(homework).map(({ copy, statistics }) => ({ id: copy.id, student_id: copy.student_id, done: statistics.done })),
      }
    },
    getStudentList: (teacher, request) => ({
      list: getPage(getCopiesWithStatistics(findOwnHomework(state, teacher, request.homework_id)).map(({ copy, statistics }) => ({
        id: copy.id,
        student_id: copy.student_id,
        nickname: getStudentName(copy.student_id),
        done_time: statistics.done_time,
        incorrectTotalCount: statistics.incorrectTotalCount,
        correctRate: statistics.correctRate,
        comment: copy.comment,
      })), request),
    }),
    viewStudentDetail(teacher, request) {
      const { copy, homework } = findStudentCopyForTeacher(state, teacher, request.id)
      if (copy.student_id !== validateId(request.student_id))
        rejectRequest(notFoundMessage)
      return {
        homework: { title: homework.title },
        subHomework: homework.subHomework,
        studentSubHomework: [...copy.submissions],
        totalTime: calculateHomeworkStatistics(homework, copy).totalTime,
      }
    },
    homeworkCancel(teacher, request) {
      state.change('homework', findOwnHomework(state, teacher, request.id), { withdrawn: true })
    },
    /**
     * Publishes the tasks again as a new homework that starts today and lasts as many days as the old homework. The old
     * homework and its results remain.
     */
    redoHomework(teacher, request) {
      const homework = findOwnHomework(state, teacher, request.id)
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
