/** Handlers for homework: teachers publish and review homework, and students submit their answers. */
import type { StudentHandlers, TeacherHandlers } from './handlers'
import type { Account, Homework, State, StudentHomework } from './state'
import type { TaskRow } from '@/config/exercise'
import { memoize } from 'es-toolkit'
import { longestTitle } from '@/utils/homework/publishing'
import { answers, count, id, list, moment, oneOf, page, record, refuse, seconds, taskRow, text } from './check'
import { ownClass, studentsOf } from './classes'
import { dayOf, daysBetween, later, stamp } from './dates'
import { workFigures, worksOf } from './figures'
import { isLater, newRun } from './runs'
import { fresh, newId } from './state'

interface Publication extends Pick<Homework, 'teacher_id' | 'classes_id' | 'title' | 'start_time' | 'end_time' | 'message_id'> {
  students: number[]
  tasks: TaskRow[]
}

/** Publishes a homework. Each student gets a copy, which stores the student's submissions and the teacher's comment. */
export function publish(state: State, { students: studentIds, tasks, ...settings }: Publication) {
  const homework: Homework = {
    ...fresh.homework(),
    id: newId(state),
    ...settings,
    subHomework: tasks.map(homework_content => ({ id: newId(state), homework_content })),
  }
  state.add('homework', homework)
  const copies = studentIds.map((student_id): StudentHomework => ({ ...fresh.studentHomework(), id: newId(state), homework_id: homework.id, student_id }))
  state.add('studentHomework', ...copies)
  return { homework, copies }
}

const running = 1
const prepared = 2
const expired = 3

function getStatus({ start_time, end_time }: Homework): number {
  const now = stamp()
  return now < start_time ? prepared : now > end_time ? expired : running
}

const notFoundMessage = '找不到该作业，请刷新后重试'

function findOwnHomework(state: State, teacher: Account, uncheckedId: unknown): Homework {
  const homeworkId = id(uncheckedId)
  return state.homework.find(homework => homework.id === homeworkId && homework.teacher_id === teacher.id && !homework.withdrawn) ?? refuse(notFoundMessage)
}

/** Finds a student's copy of a homework. Rejects the request if the homework belongs to another teacher. */
export function copyForTeacher(state: State, teacher: Account, uncheckedId: unknown) {
  const copyId = id(uncheckedId)
  const copy = state.studentHomework.find(candidate => candidate.id === copyId) ?? refuse(notFoundMessage)
  return { own: copy, homework: findOwnHomework(state, teacher, copy.homework_id) }
}

export function studentHomework(state: State) {
  const getStartedHomework = (student: Account) => worksOf(state, student.id).filter(({ homework }) => getStatus(homework) !== prepared)
  const findStartedHomework = (student: Account, uncheckedId: unknown) => {
    const copyId = id(uncheckedId)
    return getStartedHomework(student).find(({ own: copy }) => copy.id === copyId) ?? refuse(notFoundMessage)
  }
  return {
    getStudentHomeworks(student, request) {
      const status = oneOf(String(request.expired), ['0', '1']) === '1' ? expired : running
      return {
        list: page(getStartedHomework(student).filter(({ homework }) => getStatus(homework) === status).map(({ homework, own: copy, figures: statistics }) => ({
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
      const { homework, own: copy, figures: { done, totalTime, correctRate, done_time } } = findStartedHomework(student, request.id)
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
      const { homework, own: copy } = findStartedHomework(student, request.student_homework_id)
      const sub_homework_id = id(request.sub_homework_id)
      const task = homework.subHomework.find(task => task.id === sub_homework_id) ?? refuse('作业中没有这一项，请刷新后重试')
      const { questions, questions1 } = task.homework_content.exercise
      const attempt = newRun(copy.submissions, request, {
        sub_homework_id,
        duration: seconds(request.duration),
        correct_count: count(request.correct_count),
        incorrect_count: count(request.incorrect_count),
        student_homework_content: answers(request.student_homework_content, questions.map((operands, index) => Math.max(operands.length, questions1?.[index]?.length ?? 0))),
      })
      if (attempt) {
        // An attempt can arrive late, because the device was offline. Insert it before later attempts at the same task.
        const laterAttemptIndex = copy.submissions.findIndex(otherAttempt => otherAttempt.sub_homework_id === sub_homework_id && isLater(otherAttempt, attempt))
        const submissions = [...copy.submissions]
        submissions.splice(laterAttemptIndex < 0 ? submissions.length : laterAttemptIndex, 0, attempt)
        state.change('studentHomework', copy, { submissions })
      }
      return { done: workFigures(homework, copy).done }
    },
  } satisfies Partial<StudentHandlers>
}

export function teacherHomework(state: State) {
  const getStudentName = (studentId: number) => state.accounts.find(account => account.id === studentId)!.name
  const getClassName = (homework: Homework) => state.classes.find(schoolClass => schoolClass.id === homework.classes_id)!.name
  /** Returns all students' copies of a homework. The list is cached, because no copies are added after publishing. */
  const getCopies = memoize((homework: Homework) => state.studentHomework.filter(copy => copy.homework_id === homework.id))
  const getCopiesWithStatistics = (homework: Homework) => getCopies(homework).map(copy => ({ own: copy, figures: workFigures(homework, copy) }))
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
      const message_id = request.message_id === undefined ? undefined : text(request.message_id, '作业编号有误，请重试')
      // The device repeats the request if the first reply was lost. The homework already exists in this case.
      if (message_id && state.homework.some(homework => homework.teacher_id === teacher.id && homework.message_id === message_id && !homework.withdrawn))
        return
      oneOf(request.ruls, ['once'])
      const target = record(request.target_student, '请选择班级')
      const classes_id = ownClass(state, teacher, target.classId).id
      const memberIds = new Set(studentsOf(state, classes_id).map(student => student.id))
      const studentIds = [...new Set(list(target.student, id, '请勾选学生'))]
      if (!studentIds.length)
        refuse('请勾选学生')
      if (studentIds.some(studentId => !memberIds.has(studentId)))
        refuse('有学生已不在该班级，请重新勾选')
      const tasks = list(request.selected_task_list, taskRow, '请先添加作业', 100)
      if (!tasks.length)
        refuse('请先添加作业')
      const title = text(request.title, `请输入作业标题，最多${longestTitle}个字`, longestTitle)
      const start_time = moment(request.start_time)
      const end_time = moment(request.end_time)
      if (end_time < start_time)
        refuse('结束时间不能早于开始时间')
      if (end_time < stamp())
        refuse('结束时间已过，请重新选择')
      publish(state, { teacher_id: teacher.id, classes_id, students: studentIds, title, start_time, end_time, tasks, message_id })
    },
    homeworkList(teacher, request) {
      const status = request.status === undefined ? 0 : oneOf(count(request.status), [0, running, prepared, expired])
      const searchText = typeof request.key === 'string' ? request.key.trim() : ''
      const matchingHomework = state.homework
        .filter(homework => homework.teacher_id === teacher.id && !homework.withdrawn && (!status || getStatus(homework) === status))
        .filter(searchText ? createSearchFilter(searchText) : () => true)
        .reverse()
      const homeworkPage = page(matchingHomework, request)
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
              notCount: studentCopies.filter(({ figures: statistics }) => !statistics.done).length,
              notCommentCount: studentCopies.filter(({ own: copy, figures: statistics }) => statistics.done && !copy.comment).length,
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
        studentHomework: getCopiesWithStatistics(homework).map(({ own: copy, figures: statistics }) => ({ id: copy.id, student_id: copy.student_id, done: statistics.done })),
      }
    },
    getStudentList: (teacher, request) => ({
      list: page(getCopiesWithStatistics(findOwnHomework(state, teacher, request.homework_id)).map(({ own: copy, figures: statistics }) => ({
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
      const { own: copy, homework } = copyForTeacher(state, teacher, request.id)
      if (copy.student_id !== id(request.student_id))
        refuse(notFoundMessage)
      return {
        homework: { title: homework.title },
        subHomework: homework.subHomework,
        studentSubHomework: [...copy.submissions],
        totalTime: workFigures(homework, copy).totalTime,
      }
    },
    homeworkCancel(teacher, request) {
      state.change('homework', findOwnHomework(state, teacher, request.id), { withdrawn: true })
    },
    /**
     * Publishes the same tasks again for the same number of days, starting today. The old homework and its results
     * remain.
     */
    redoHomework(teacher, request) {
      const homework = findOwnHomework(state, teacher, request.id)
      const memberIds = new Set(studentsOf(state, homework.classes_id).map(student => student.id))
      const studentIds = getCopiesWithStatistics(homework).map(({ own: copy }) => copy.student_id).filter(id => memberIds.has(id))
      if (!studentIds.length)
        refuse('这些学生都已不在该班级，无法重新发布')
      const now = stamp()
      const days = daysBetween(homework.start_time, now)
      const end_time = later(homework.end_time, days)
      publish(state, {
        teacher_id: teacher.id,
        classes_id: homework.classes_id,
        students: studentIds,
        title: homework.title,
        start_time: later(homework.start_time, days),
        // The homework keeps its time of day. If it ended at noon and it is now afternoon, let it end tonight instead.
        end_time: end_time < now ? `${dayOf(now)} 23:59:59` : end_time,
        tasks: homework.subHomework.map(task => task.homework_content),
      })
    },
  } satisfies Partial<TeacherHandlers>
}
