/**
 * Creates the demonstration data for the first start, so that every screen has something to show. All dates are
 * relative to the day on which the data is created. The random numbers are the same each time. The results of the
 * homework are calculated from the stored answers, so that all statistics agree.
 */
import type { Account, Role } from '../state'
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

function createState() {
  const state = new State()
  const now = formatTimestamp()
  const today = `${getDateOfTimestamp(now)} 00:00:00`

  const addAccount = (role: Role, accountNumber: number, name: string, otherFields: Partial<Account> = {}) => {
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

  const teacherAccounts = teacherNames.map((name, index) => addAccount('teacher', index + 1, name))
  for (const { id: teacher_id } of teacherAccounts) {
    state.add('phrases', ...[...praise, ...advice].map(content => ({ id: createId(state), teacher_id, content })))
    state.add('rewards', ...certificateTemplates.map(([title, description, conclusion]) => ({ id: createId(state), teacher_id, title, description, conclusion })))
  }
  state.add('stages', ...createStages(() => createId(state)))

  let studentNumber = 0
  for (const { name, teacherIndex, students } of demoClasses) {
    const { id: teacher_id } = teacherAccounts[teacherIndex]!
    const classes_id = createId(state)
    state.add('classes', { ...defaultFields.classes(), id: classes_id, teacher_id, name })
    const studentAccounts = students.map(([name, avatarNumber]) => addAccount('student', ++studentNumber, name, { classes_id, avatar: `/pictures/${avatarFileNames[avatarNumber - 1]}` }))

    for (const [weekIndex, { title, firstDay, lastDay, tasks, finishedShare }] of planClassHomework().entries()) {
      const { homework, copies } = publishHomework(state, {
        teacher_id,
        classes_id,
        students: studentAccounts.map(student => student.id),
        title,
        start_time: addDays(today, firstDay),
        end_time: addDays(today, lastDay + 1 - 1 / 86_400),
        tasks,
      })
      if (firstDay > 0)
        continue
      for (const [index, copy] of copies.entries()) {
        // In every fifth homework, a student has submitted a random number of tasks, but not all.
        const submittedTaskCount = (index + weekIndex) % 5 === 4 ? randomInt(0, tasks.length - 1) : Math.ceil(tasks.length * finishedShare)
        const submissionDay = addDays(homework.start_time, randomInt(0, Math.min(lastDay, 0) - firstDay))
        state.change('studentHomework', copy, { submissions: homework.subHomework.slice(0, submittedTaskCount).flatMap(task => createRandomSubmissions(task, 70 + index * 7 % 30, submissionDay, now)) })
        const { correct: correctCount, wrong: wrongCount } = calculateHomeworkStatistics(homework, copy).last
        if (submittedTaskCount === tasks.length && lastDay < 0 && randomInt(1, 4) > 1)
          state.change('studentHomework', copy, { comment: pickRandom(correctCount > 2 * wrongCount ? praise : advice) })
      }
    }

    for (const [index, student] of studentAccounts.entries()) {
      addStageResults(state, student, 3 + index * 5 % 14, now)
      for (const [title, description, conclusion] of sample(certificateTemplates, [4, 1, 0][index % 3]!))
        state.add('awards', { id: createId(state), student_id: student.id, title, description, conclusion, create_time: addDays(now, -randomInt(1, 20)) })
      state.change('accounts', student, { days: getDaysOfUse(state, student, now) })
    }
  }

  const savedTasks = sample(state.homework.flatMap(homework => homework.subHomework.map(task => ({ teacher_id: homework.teacher_id, content: task.homework_content }))), 40)
  state.add('tasks', ...savedTasks.map((task, index) => ({ id: createId(state), is_lock: index % 6 ? 0 as const : 1 as const, ...task })))
  return state
}

/** Adds a student's results for the first sub-stages of the stage challenge (闯关). */
function addStageResults(state: State, { id: student_id }: Account, subStageCount: number, now: string) {
  for (const { id: sub_through_id, through_id, taskitem } of state.stages.flatMap(stage => stage.subThrough).slice(0, subStageCount)) {
    const questionCount = sumBy(taskitem, ({ data }) => data.numberOfQuestion)
    const incorrect_count = questionCount < 5 ? 0 : randomInt(0, 2)
    state.add('stageRuns', {
      student_id,
      through_id,
      sub_through_id,
      star: calculateStars(questionCount - incorrect_count, incorrect_count, starThresholds),
      correct_count: questionCount - incorrect_count,
      incorrect_count,
      duration: questionCount * randomInt(4, 9),
      student_through_content: taskitem.map(() => ({ userAnswers: [], userAnswers1: [] })),
      time: addDays(now, -subStageCount),
    })
  }
}

/** Returns the days on which the student used the application: all days with a submission, and some random days. */
function getDaysOfUse(state: State, { id }: Account, now: string) {
  const practiceDays = [
    ...state.studentHomework.filter(copy => copy.student_id === id).flatMap(copy => copy.submissions),
    ...state.stageRuns.filter(attempt => attempt.student_id === id),
  ].map(attempt => getDateOfTimestamp(attempt.time))
  const otherDays = Array.from({ length: 12 }, (_, index) => getDateOfTimestamp(addDays(now, -randomInt(5 * index + 1, 5 * index + 5))))
  return [...new Set([...practiceDays, ...otherDays])].sort()
}
