/** Homework from its publication by a teacher to the last run of a student. */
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

/** Gives one homework to some students of a class. */
export function publish(state: State, { students, tasks, ...settings }: Publication) {
  const homework: Homework = {
    ...fresh.homework(),
    id: newId(state),
    ...settings,
    subHomework: tasks.map(homework_content => ({ id: newId(state), homework_content })),
  }
  state.add('homework', homework)
  const copies = students.map((student_id): StudentHomework => ({ ...fresh.studentHomework(), id: newId(state), homework_id: homework.id, student_id }))
  state.add('studentHomework', ...copies)
  return { homework, copies }
}

const running = 1
const prepared = 2
const expired = 3

function statusOf({ start_time, end_time }: Homework) {
  const now = stamp()
  return now < start_time ? prepared : now > end_time ? expired : running
}

const missing = '找不到该作业，请刷新后重试'

function ownHomework(state: State, teacher: Account, sent: unknown) {
  const wanted = id(sent)
  return state.homework.find(row => row.id === wanted && row.teacher_id === teacher.id && !row.withdrawn) ?? refuse(missing)
}

/** One student's copy of a homework that the teacher gave. */
export function copyForTeacher(state: State, teacher: Account, sent: unknown) {
  const wanted = id(sent)
  const own = state.studentHomework.find(row => row.id === wanted) ?? refuse(missing)
  return { own, homework: ownHomework(state, teacher, own.homework_id) }
}

export function studentHomework(state: State) {
  const begun = (student: Account) => worksOf(state, student.id).filter(({ homework }) => statusOf(homework) !== prepared)
  const open = (student: Account, sent: unknown) => {
    const wanted = id(sent)
    return begun(student).find(({ own }) => own.id === wanted) ?? refuse(missing)
  }
  return {
    getStudentHomeworks(who, sent) {
      const status = oneOf(String(sent.expired), ['0', '1']) === '1' ? expired : running
      return {
        list: page(begun(who).filter(({ homework }) => statusOf(homework) === status).map(({ homework, own, figures }) => ({
          id: own.id,
          title: homework.title,
          start_time: homework.start_time,
          end_time: homework.end_time,
          done: figures.done,
          correctRate: figures.correctRate,
          done_time: figures.done_time,
          comment: own.comment,
        })), sent),
      }
    },
    getStudentHomework(who, sent) {
      const { homework, own, figures: { done, totalTime, correctRate, done_time } } = open(who, sent.id)
      return {
        id: own.id,
        homework: { title: homework.title, end_time: homework.end_time },
        subHomework: homework.subHomework,
        studentSubHomework: [...own.submissions],
        done,
        comment: own.comment,
        totalTime,
        correctRate,
        done_time,
      }
    },
    postStudentHomework(who, sent) {
      const { homework, own } = open(who, sent.student_homework_id)
      const sub_homework_id = id(sent.sub_homework_id)
      const task = homework.subHomework.find(task => task.id === sub_homework_id) ?? refuse('作业中没有这一项，请刷新后重试')
      const { questions, questions1 } = task.homework_content.exercise
      const run = newRun(own.submissions, sent, {
        sub_homework_id,
        duration: seconds(sent.duration),
        correct_count: count(sent.correct_count),
        incorrect_count: count(sent.incorrect_count),
        student_homework_content: answers(sent.student_homework_content, questions.map((numbers, at) => Math.max(numbers.length, questions1?.[at]?.length ?? 0))),
      })
      if (run) {
        // One that had to wait for the line stands before those of the same task that were done after it.
        const next = own.submissions.findIndex(other => other.sub_homework_id === sub_homework_id && isLater(other, run))
        const submissions = [...own.submissions]
        submissions.splice(next < 0 ? submissions.length : next, 0, run)
        state.change('studentHomework', own, { submissions })
      }
      return { done: workFigures(homework, own).done }
    },
  } satisfies Partial<StudentHandlers>
}

export function teacherHomework(state: State) {
  const nameOf = (student_id: number) => state.accounts.find(account => account.id === student_id)!.name
  const className = (homework: Homework) => state.classes.find(row => row.id === homework.classes_id)!.name
  /** Who gets a homework is settled when it is published: all copies are looked through once for each, not for each list. */
  const givenCopies = memoize((homework: Homework) => state.studentHomework.filter(own => own.homework_id === homework.id))
  const copies = (homework: Homework) => givenCopies(homework).map(own => ({ own, figures: workFigures(homework, own) }))
  /** Those of the class who were given the homework. */
  const classOf = (homework: Homework) => ({
    classes_name: className(homework),
    studen_count: givenCopies(homework).length,
  })
  /** Whether the class, or somebody who was given the homework, is called like that. */
  const concerns = (key: string) => {
    const students = new Set(state.accounts.filter(account => account.name.includes(key)).map(account => account.id))
    const given = new Set(state.studentHomework.filter(own => students.has(own.student_id)).map(own => own.homework_id))
    return (homework: Homework) => given.has(homework.id) || className(homework).includes(key)
  }
  return {
    addTask(who, sent) {
      const message_id = sent.message_id === undefined ? undefined : text(sent.message_id, '作业编号有误，请重试')
      // Its teacher never heard of the first time.
      if (message_id && state.homework.some(row => row.teacher_id === who.id && row.message_id === message_id && !row.withdrawn))
        return
      oneOf(sent.ruls, ['once'])
      const target = record(sent.target_student, '请选择班级')
      const classes_id = ownClass(state, who, target.classId).id
      const members = new Set(studentsOf(state, classes_id).map(student => student.id))
      const students = [...new Set(list(target.student, id, '请勾选学生'))]
      if (!students.length)
        refuse('请勾选学生')
      if (students.some(one => !members.has(one)))
        refuse('有学生已不在该班级，请重新勾选')
      const tasks = list(sent.selected_task_list, taskRow, '请先添加作业', 100)
      if (!tasks.length)
        refuse('请先添加作业')
      const title = text(sent.title, `请输入作业标题，最多${longestTitle}个字`, longestTitle)
      const start_time = moment(sent.start_time)
      const end_time = moment(sent.end_time)
      if (end_time < start_time)
        refuse('结束时间不能早于开始时间')
      if (end_time < stamp())
        refuse('结束时间已过，请重新选择')
      publish(state, { teacher_id: who.id, classes_id, students, title, start_time, end_time, tasks, message_id })
    },
    homeworkList(who, sent) {
      const status = sent.status === undefined ? 0 : oneOf(count(sent.status), [0, running, prepared, expired])
      const key = typeof sent.key === 'string' ? sent.key.trim() : ''
      const found = state.homework
        .filter(row => row.teacher_id === who.id && !row.withdrawn && (!status || statusOf(row) === status))
        .filter(key ? concerns(key) : () => true)
        .reverse()
      const rows = page(found, sent)
      return {
        list: {
          ...rows,
          data: rows.data.map((row) => {
            const given = copies(row)
            return {
              id: row.id,
              title: row.title,
              start_time: row.start_time,
              end_time: row.end_time,
              classes: classOf(row),
              notCount: given.filter(({ figures }) => !figures.done).length,
              notCommentCount: given.filter(({ own, figures }) => figures.done && !own.comment).length,
            }
          }),
        },
      }
    },
    homeworkDetail(who, sent) {
      const row = ownHomework(state, who, sent.id)
      const { id, classes_id, title, start_time, end_time, subHomework } = row
      return {
        id,
        classes_id,
        classes: classOf(row),
        title,
        status: statusOf(row),
        start_time,
        end_time,
        ruls: 'once',
        subHomework,
        studentHomework: copies(row).map(({ own, figures }) => ({ id: own.id, student_id: own.student_id, done: figures.done })),
      }
    },
    getStudentList: (who, sent) => ({
      list: page(copies(ownHomework(state, who, sent.homework_id)).map(({ own, figures }) => ({
        id: own.id,
        student_id: own.student_id,
        nickname: nameOf(own.student_id),
        done_time: figures.done_time,
        incorrectTotalCount: figures.incorrectTotalCount,
        correctRate: figures.correctRate,
        comment: own.comment,
      })), sent),
    }),
    viewStudentDetail(who, sent) {
      const { own, homework } = copyForTeacher(state, who, sent.id)
      if (own.student_id !== id(sent.student_id))
        refuse(missing)
      return {
        homework: { title: homework.title },
        subHomework: homework.subHomework,
        studentSubHomework: [...own.submissions],
        totalTime: workFigures(homework, own).totalTime,
      }
    },
    homeworkCancel(who, sent) {
      state.change('homework', ownHomework(state, who, sent.id), { withdrawn: true })
    },
    /** Gives the same tasks again from today, for as many days; the first round and its results stay. */
    redoHomework(who, sent) {
      const row = ownHomework(state, who, sent.id)
      const members = new Set(studentsOf(state, row.classes_id).map(student => student.id))
      const students = copies(row).map(({ own }) => own.student_id).filter(id => members.has(id))
      if (!students.length)
        refuse('这些学生都已不在该班级，无法重新发布')
      const now = stamp()
      const days = daysBetween(row.start_time, now)
      const end_time = later(row.end_time, days)
      publish(state, {
        teacher_id: who.id,
        classes_id: row.classes_id,
        students,
        title: row.title,
        start_time: later(row.start_time, days),
        // One that ended at noon runs until tonight when it is given again in the afternoon.
        end_time: end_time < now ? `${dayOf(now)} 23:59:59` : end_time,
        tasks: row.subHomework.map(task => task.homework_content),
      })
    },
  } satisfies Partial<TeacherHandlers>
}
