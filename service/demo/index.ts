/**
 * Creates the demonstration data for the first start, so that every screen has something to show. All dates are
 * relative to the day on which the data is created. The random numbers are the same each time. The results of the
 * homework are calculated from the stored answers, so that all statistics agree.
 *
 * The functions of this file add records to the state. The other files of this folder only create the data for them.
 */
import type { Account, Homework, Role, StudentHomework } from '../state'
import type { DemoClass } from './people'
import { createSeededRandom, pickRandom, pickRandomItems, randomInt, setRandomSource } from '@/utils/random'
import { hashPassword } from '../accounts'
import { publishHomework } from '../homework'
import { createId, defaultFields, State } from '../state'
import { calculateHomeworkStatistics } from '../statistics'
import { addDays, formatTimestamp, getDateOfTimestamp } from '../timestamps'
import { avatarFileNames } from './avatars'
import { planClassHomework } from './homework'
import { demoClasses, teacherNames } from './people'
import { createAppUsageDates, createStageResults } from './practiceHistory'
import { createStages } from './stages'
import { createSubmissions } from './submissions'

const password = '123456'

const praise = ['计算又快又准，继续保持！', '进步很大，老师为你高兴。', '听算很棒，闪电算还可以再快一点。']
const advice = ['这次有些粗心，把错题再做一遍吧。', '坚持每天练习，你会越来越棒！', '看清加减号再动手哦。']

const certificateTemplates = [
  ['明日之星', '在本月练习中', '特颁此证'],
  ['心算小能手', '在心算练习中荣获', '以资鼓励'],
  ['全勤之星', '坚持每日练习', '特颁此证'],
  ['进步之星', '在本学期取得进步', '再接再厉'],
  ['听算达人', '在听算比赛中荣获', '以资鼓励'],
] as const

export function createDemoState(): State {
  setRandomSource(createSeededRandom(2024))
  try {
    return createState()
  }
  finally {
    setRandomSource()
  }
}

/**
 * The steps share one sequence of ids and random numbers. So a change of one step also changes the ids and the random
 * data of all later steps.
 */
function createState(): State {
  const state = new State()
  const now = formatTimestamp()
  const teachers = teacherNames.map(name => addAccount(state, 'teacher', name))
  for (const teacher of teachers)
    addTextTemplates(state, teacher)
  state.add('stages', ...createStages(() => createId(state)))
  for (const demoClass of demoClasses)
    addClass(state, demoClass, teachers[demoClass.teacherIndex]!, now)
  addSavedTasks(state)
  return state
}

/** Adds an account such as "student3". The accounts of each role are numbered from 1. */
function addAccount(state: State, role: Role, name: string, otherFields: Partial<Account> = {}): Account {
  const accountNumber = state.accounts.filter(({ side }) => side === role).length + 1
  const account: Account = {
    ...defaultFields.accounts(),
    id: createId(state),
    side: role,
    account: `${role}${accountNumber}`,
    password: hashPassword(password),
    name,
    ...otherFields,
  }
  state.add('accounts', account)
  return account
}

/** Adds a teacher's templates for comments and certificates. */
function addTextTemplates(state: State, { id: teacher_id }: Account) {
  for (const content of [...praise, ...advice])
    state.add('phrases', { id: createId(state), teacher_id, content })
  for (const [title, description, conclusion] of certificateTemplates)
    state.add('rewards', { id: createId(state), teacher_id, title, description, conclusion })
}

/** Adds a class with its students, their homework and what they have practised. */
function addClass(state: State, { name, students }: DemoClass, { id: teacher_id }: Account, now: string) {
  const classes_id = createId(state)
  state.add('classes', { ...defaultFields.classes(), id: classes_id, teacher_id, name })
  const studentAccounts = students.map(([studentName, avatarNumber]) =>
    addAccount(state, 'student', studentName, { classes_id, avatar: `/pictures/${avatarFileNames[avatarNumber - 1]}` }))
  addClassHomework(state, { teacher_id, classes_id, students: studentAccounts.map(student => student.id) }, now)
  for (const [index, student] of studentAccounts.entries())
    addPracticeHistory(state, student, index, now)
}

/** Publishes all homework of a class. If it has already started, adds submissions, and if it is over, also comments. */
function addClassHomework(state: State, target: { teacher_id: number, classes_id: number, students: number[] }, now: string) {
  const today = `${getDateOfTimestamp(now)} 00:00:00`
  const oneSecondInDays = 1 / 86_400
  for (const [weekIndex, plan] of planClassHomework().entries()) {
    const { homework, copies } = publishHomework(state, {
      ...target,
      title: plan.title,
      start_time: addDays(today, plan.firstDay),
      end_time: addDays(today, plan.lastDay + 1 - oneSecondInDays),
      tasks: plan.tasks,
    })
    if (plan.firstDay > 0)
      continue
    for (const [studentIndex, copy] of copies.entries()) {
      const submissions = createSubmissions(homework, plan, studentIndex, weekIndex, now)
      const comment = plan.lastDay < 0 ? chooseComment(homework, { ...copy, submissions }) : ''
      state.change('studentHomework', copy, { submissions, comment })
    }
  }
}

/** Returns the teacher's comment. It is empty for homework that isn't completed, and for some of the completed homework. */
function chooseComment(homework: Homework, copy: StudentHomework): string {
  const { done, last } = calculateHomeworkStatistics(homework, copy)
  const hasComment = done && randomInt(1, 4) > 1
  if (!hasComment)
    return ''
  return pickRandom(last.correct > 2 * last.wrong ? praise : advice)
}

/** Adds a student's stage results, certificates and days of use. */
function addPracticeHistory(state: State, student: Account, studentIndex: number, now: string) {
  const subStageCount = 3 + studentIndex * 5 % 14
  const stageResults = createStageResults(state.stages, student.id, subStageCount, now)
  state.add('stageRuns', ...stageResults)

  const certificateCount = [4, 1, 0][studentIndex % 3]!
  for (const [title, description, conclusion] of pickRandomItems(certificateTemplates, certificateCount)) {
    const create_time = addDays(now, -randomInt(1, 20))
    state.add('awards', { id: createId(state), student_id: student.id, title, description, conclusion, create_time })
  }

  const homeworkCopies = state.studentHomework.filter(copy => copy.student_id === student.id)
  const submissions = homeworkCopies.flatMap(copy => copy.submissions)
  state.change('accounts', student, { days: createAppUsageDates([...submissions, ...stageResults], now) })
}

/** Saves some tasks of the published homework in the teachers' lists of saved tasks. */
function addSavedTasks(state: State) {
  const publishedTasks = state.homework.flatMap(({ teacher_id, subHomework }) =>
    subHomework.map(task => ({ teacher_id, content: task.homework_content })))
  for (const [index, task] of pickRandomItems(publishedTasks, 40).entries())
    state.add('tasks', { id: createId(state), is_lock: index % 6 ? 0 : 1, ...task })
}
