/** A teacher's classes, who is in them, and how they get on. */
import type { TeacherHandlers } from './handlers'
import type { Account, State } from './state'
import { timeFormat } from '@/utils/dates'
import { id, list, oneOf, page, period, refuse, text } from './check'
import { summary, worksOf } from './figures'
import { fresh, newId } from './state'

export const studentsOf = (state: State, classes_id: number) => state.accounts.filter(account => account.classes_id === classes_id)

const classesOf = (state: State, teacher: Account) => state.classes.filter(row => row.teacher_id === teacher.id && !row.closed)

export function ownClass(state: State, teacher: Account, sent: unknown) {
  const wanted = id(sent)
  return classesOf(state, teacher).find(row => row.id === wanted) ?? refuse('找不到该班级，请刷新后重试')
}

export function ownStudent(state: State, teacher: Account, sent: unknown) {
  const wanted = id(sent)
  const own = new Set(classesOf(state, teacher).map(row => row.id))
  return state.accounts.find(account => account.id === wanted && own.has(account.classes_id)) ?? refuse('找不到该学生，请刷新后重试')
}

/** What one student did for one teacher in a period. */
function worksIn(state: State, teacher: Account, student_id: number, { from, to }: ReturnType<typeof period>) {
  return worksOf(state, student_id).filter(({ homework }) =>
    // One that ends at midnight belongs to the day before.
    homework.teacher_id === teacher.id && homework.start_time <= to && homework.end_time > from)
}

export function classes(state: State) {
  const className = (student: Account) => state.classes.find(row => row.id === student.classes_id)!.name
  const place = (student: Account, classes_id: number) => state.change('accounts', student, { classes_id })
  const newName = (teacher: Account, sent: unknown, except?: number) => {
    const name = text(sent, '请输入班级名称，最多20个字', 20)
    return classesOf(state, teacher).some(row => row.name === name && row.id !== except) ? refuse('已有同名班级，请换一个名称') : name
  }
  return {
    getClassLists: (who, sent) => ({
      lists: page(classesOf(state, who).map(({ id, name }) => ({ id, name, studentCount: studentsOf(state, id).length })), sent),
    }),
    addClass(who, sent) {
      const name = newName(who, sent.name)
      state.add('classes', { ...fresh.classes(), id: newId(state), teacher_id: who.id, name })
    },
    editClass(who, sent) {
      const row = ownClass(state, who, sent.id)
      state.change('classes', row, { name: newName(who, sent.name, row.id) })
    },
    delClass(who, sent) {
      for (const row of list(sent.id, one => ownClass(state, who, one))) {
        studentsOf(state, row.id).forEach(student => place(student, 0))
        state.change('classes', row, { closed: true })
      }
    },
    classDetail: (who, sent) => ({
      info: {
        student: studentsOf(state, ownClass(state, who, sent.id).id).map(({ id, name, account, avatar }) => ({ id, nickname: name, account, avatar })),
      },
    }),
    addStudent(who, sent) {
      const row = ownClass(state, who, sent.classes_id)
      const account = text(sent.account, '请输入学生账号')
      const student = state.accounts.find(one => one.side === 'student' && one.account === account) ?? refuse('没有这个学生账号，请核对后重试')
      if (student.classes_id)
        refuse(student.classes_id === row.id ? '该学生已在本班' : '该学生已在其他班级，请先从原班级移除')
      place(student, row.id)
    },
    editStudent(who, sent) {
      const student = ownStudent(state, who, sent.id)
      state.change('accounts', student, { name: text(sent.nickname, '请输入学生姓名，最多20个字', 20) })
    },
    delStudent(who, sent) {
      list(sent.id, one => ownStudent(state, who, one)).forEach(student => place(student, 0))
    },
    studentClassList: who => ({
      list: classesOf(state, who).map(({ id, name }) => ({ id, name, student: studentsOf(state, id).map(student => ({ id: student.id, nickname: student.name })) })),
    }),

    viewStudents(who, sent) {
      const time = period(sent)
      const key = typeof sent.key === 'string' ? sent.key.trim() : ''
      const found = classesOf(state, who)
        .flatMap(row => studentsOf(state, row.id))
        .filter(student => student.name.includes(key) || className(student).includes(key))
      const rows = page(found, sent)
      return {
        list: {
          ...rows,
          data: rows.data.map(student => ({
            id: student.id,
            nickname: student.name,
            classes_name: className(student),
            ...summary(worksIn(state, who, student.id, time)),
          })),
        },
      }
    },
    viewStudentStatistical(who, sent) {
      const student = ownStudent(state, who, sent.id)
      return { nickname: student.name, classes_name: className(student), ...summary(worksIn(state, who, student.id, period(sent))) }
    },
    viewStudentSituation(who, sent) {
      const student = ownStudent(state, who, sent.student_id)
      const commented = oneOf(sent.is_comment ?? '', ['', '0', '1'])
      const works = worksIn(state, who, student.id, period(sent)).filter(({ own }) => !commented || (commented === '1') === Boolean(own.comment))
      return {
        list: page(works.map(({ own, homework, figures: { first, last, ...figures } }) => ({
          id: own.id,
          student_id: student.id,
          nickname: student.name,
          title: homework.title,
          comment: own.comment,
          ...figures,
          totalTime: timeFormat(figures.totalTime),
          firstTotalTime: timeFormat(figures.firstTotalTime),
        })), sent),
      }
    },
  } satisfies Partial<TeacherHandlers>
}
