/**
 * Creates the demonstration data for the first start, so that every screen has something to show. All dates are
 * relative to the day on which the data is created. The random numbers are the same each time. The results of the
 * homework are calculated from the stored answers, so that all statistics agree.
 *
 * In this file, only `createState` and the functions whose name begins with "add" change the state.
 */
import type { Account, Homework, Role, Stage, StudentHomework, Submission } from '../state'
import type { PlannedHomework } from './homework'
import { sumBy } from 'es-toolkit'
import { calculateStars } from '@/utils/practice/stageStars'
import { drawFrom, pickRandom, randomInt, sample, seeded } from '@/utils/random'
import { hashPassword } from '../accounts'
import { publishHomework } from '../homework'
import { starThresholds } from '../stages'
import { createId, defaultFields, State } from '../state'
import { calculateHomeworkStatistics } from '../statistics'
import { addDays, formatTimestamp, getDateOfTimestamp } from '../timestamps'
import { avatarFileNames } from './avatars'
import { planClassHomework } from './homework'
import { demoClasses, teacherNames } from './people'
import { createStages } from './stages'
import { createRandomSubmissions } from './submissions'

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

export function demonstration(): State {
  drawFrom(seeded(2024))
  try {
    return createState()
  }
  finally {
    drawFrom()
  }
}

/** Each step takes the next ids and the next random numbers, so the order of the steps decides which data is created. */
function createState(): State {
  const state = new State()
  const now = formatTimestamp()
  const teachers = teacherNames.map(name => addAccount(state, 'teacher', name))
  for (const teacher of teachers)
    addTextTemplates(state, teacher)
  state.add('stages', ...createStages(() => createId(state)))

  for (const { name, teacherIndex, students } of demoClasses) {
    const teacher_id = teachers[teacherIndex]!.id
    const classes_id = createId(state)
    state.add('classes', { ...defaultFields.classes(), id: classes_id, teacher_id, name })
    const studentAccounts = students.map(([studentName, avatarNumber]) =>
      addAccount(state, 'student', studentName, { classes_id, avatar: `/pictures/${avatarFileNames[avatarNumber - 1]}` }))
    addClassHomework(state, { teacher_id, classes_id, students: studentAccounts.map(student => student.id) }, now)
    for (const [index, student] of studentAccounts.entries())
      addPracticeHistory(state, student, index, now)
  }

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
      state.change('studentHomework', copy, { submissions })
      if (plan.lastDay < 0)
        addComment(state, homework, copy)
    }
  }
}

/** Returns what one student has submitted until now. All tasks are submitted on the same day. */
function createSubmissions(
  homework: Homework,
  plan: PlannedHomework,
  studentIndex: number,
  weekIndex: number,
  now: string,
): Submission[] {
  const taskCount = plan.tasks.length
  // In every fifth homework, a student has submitted a random number of tasks, but not all.
  const isUnfinished = (studentIndex + weekIndex) % 5 === 4
  const submittedTaskCount = isUnfinished ? randomInt(0, taskCount - 1) : Math.ceil(taskCount * plan.finishedShare)
  const lastPossibleDay = Math.min(plan.lastDay, 0)
  const submissionDay = addDays(homework.start_time, randomInt(0, lastPossibleDay - plan.firstDay))
  const rightAnswerPercentage = 70 + studentIndex * 7 % 30
  const submittedTasks = homework.subHomework.slice(0, submittedTaskCount)
  return submittedTasks.flatMap(task => createRandomSubmissions(task, rightAnswerPercentage, submissionDay, now))
}

/** Adds the teacher's comment to most of the homework that a student has completed. */
function addComment(state: State, homework: Homework, copy: StudentHomework) {
  const { done, last } = calculateHomeworkStatistics(homework, copy)
  if (done && randomInt(1, 4) > 1)
    state.change('studentHomework', copy, { comment: pickRandom(last.correct > 2 * last.wrong ? praise : advice) })
}

/** Adds a student's stage results, certificates and days of use. */
function addPracticeHistory(state: State, student: Account, studentIndex: number, now: string) {
  const subStageCount = 3 + studentIndex * 5 % 14
  state.add('stageRuns', ...createStageResults(state.stages, student.id, subStageCount, now))
  const certificateCount = [4, 1, 0][studentIndex % 3]!
  for (const [title, description, conclusion] of sample(certificateTemplates, certificateCount)) {
    const create_time = addDays(now, -randomInt(1, 20))
    state.add('awards', { id: createId(state), student_id: student.id, title, description, conclusion, create_time })
  }
  state.change('accounts', student, { days: getDaysOfUse(state, student, now) })
}

/** Saves some tasks of the published homework in the teachers' lists of saved tasks. */
function addSavedTasks(state: State) {
  const publishedTasks = state.homework.flatMap(({ teacher_id, subHomework }) =>
    subHomework.map(task => ({ teacher_id, content: task.homework_content })))
  for (const [index, task] of sample(publishedTasks, 40).entries())
    state.add('tasks', { id: createId(state), is_lock: index % 6 ? 0 : 1, ...task })
}

/** Returns a student's results for the first sub-stages of the stage challenge (闯关). */
function createStageResults(stages: readonly Stage[], student_id: number, subStageCount: number, now: string) {
  const subStages = stages.flatMap(stage => stage.subThrough).slice(0, subStageCount)
  return subStages.map(({ id: sub_through_id, through_id, taskitem }) => {
    const questionCount = sumBy(taskitem, ({ data }) => data.numberOfQuestion)
    const incorrect_count = questionCount < 5 ? 0 : randomInt(0, 2)
    const correct_count = questionCount - incorrect_count
    return {
      student_id,
      through_id,
      sub_through_id,
      star: calculateStars(correct_count, incorrect_count, starThresholds),
      correct_count,
      incorrect_count,
      duration: questionCount * randomInt(4, 9),
      student_through_content: taskitem.map(() => ({ userAnswers: [], userAnswers1: [] })),
      time: addDays(now, -subStageCount),
    }
  })
}

/** Returns the days on which the student used the application: all days with a submission, and some random days. */
function getDaysOfUse(state: State, { id }: Account, now: string): string[] {
  const submissions = state.studentHomework.filter(copy => copy.student_id === id).flatMap(copy => copy.submissions)
  const stageRuns = state.stageRuns.filter(stageRun => stageRun.student_id === id)
  const practiceDays = [...submissions, ...stageRuns].map(attempt => getDateOfTimestamp(attempt.time))
  const otherDays = Array.from({ length: 12 }, (_, index) => getDateOfTimestamp(addDays(now, -randomInt(5 * index + 1, 5 * index + 5))))
  return [...new Set([...practiceDays, ...otherDays])].sort()
}
