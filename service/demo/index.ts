/**
 * The data of a first start: something on every screen. Dates count from the day on which the data are made,
 * chance is fixed, and every figure follows from the answers stored here.
 */
import type { Account, Side } from '../state'
import { sumBy } from 'es-toolkit'
import { starsFor } from '@/utils/practice/stars'
import { drawFrom, pick, randomInt, sample, seeded } from '@/utils/random'
import { hashPassword } from '../accounts'
import { dayOf, later, stamp } from '../dates'
import { workFigures } from '../figures'
import { publish } from '../homework'
import { stars } from '../stages'
import { fresh, newId, State } from '../state'
import { run } from './answers'
import { faces } from './faces'
import { classPlan } from './homework'
import { classes, teachers } from './people'
import { stagePlan } from './stages'

const password = '123456'

const praise = ['计算又快又准，继续保持！', '进步很大，老师为你高兴。', '听算很棒，闪电算还可以再快一点。']
const advice = ['这次有些粗心，把错题再做一遍吧。', '坚持每天练习，你会越来越棒！', '看清加减号再动手哦。']

const rewards = [
  ['明日之星', '在本月练习中', '特颁此证'],
  ['心算小能手', '在心算练习中荣获', '以资鼓励'],
  ['全勤之星', '坚持每日练习', '特颁此证'],
  ['进步之星', '在本学期取得进步', '再接再厉'],
  ['听算达人', '在听算比赛中荣获', '以资鼓励'],
] as const

export function demonstration(): State {
  drawFrom(seeded(2024))
  try {
    return build()
  }
  finally {
    drawFrom()
  }
}

function build() {
  const state = new State()
  const now = stamp()
  const today = `${dayOf(now)} 00:00:00`

  const addAccount = (side: Side, number: number, name: string, rest: Partial<Account> = {}) => {
    const account: Account = {
      ...fresh.accounts(),
      id: newId(state),
      side,
      account: `${side}${number}`,
      password: hashPassword(password),
      name,
      ...rest,
    }
    state.add('accounts', account)
    return account
  }

  const staff = teachers.map((name, at) => addAccount('teacher', at + 1, name))
  for (const { id: teacher_id } of staff) {
    state.add('phrases', ...[...praise, ...advice].map(content => ({ id: newId(state), teacher_id, content })))
    state.add('rewards', ...rewards.map(([title, description, conclusion]) => ({ id: newId(state), teacher_id, title, description, conclusion })))
  }
  state.add('stages', ...stagePlan(() => newId(state)))

  let number = 0
  for (const { name, teacher, students } of classes) {
    const { id: teacher_id } = staff[teacher]!
    const classes_id = newId(state)
    state.add('classes', { ...fresh.classes(), id: classes_id, teacher_id, name })
    const members = students.map(([name, face]) => addAccount('student', ++number, name, { classes_id, avatar: `/pictures/${faces[face - 1]}` }))

    for (const [week, { title, from, to, tasks, finished }] of classPlan().entries()) {
      const { homework, copies } = publish(state, {
        teacher_id,
        classes_id,
        students: members.map(student => student.id),
        title,
        start_time: later(today, from),
        end_time: later(today, to + 1 - 1 / 86_400),
        tasks,
      })
      if (from > 0)
        continue
      for (const [at, own] of copies.entries()) {
        // Everybody leaves something open now and then.
        const begun = (at + week) % 5 === 4 ? randomInt(0, tasks.length - 1) : Math.ceil(tasks.length * finished)
        const day = later(homework.start_time, randomInt(0, Math.min(to, 0) - from))
        state.change('studentHomework', own, { submissions: homework.subHomework.slice(0, begun).flatMap(task => run(task, 70 + at * 7 % 30, day, now)) })
        const { correct, wrong } = workFigures(homework, own).last
        if (begun === tasks.length && to < 0 && randomInt(1, 4) > 1)
          state.change('studentHomework', own, { comment: pick(correct > 2 * wrong ? praise : advice) })
      }
    }

    for (const [at, student] of members.entries()) {
      climb(state, student, 3 + at * 5 % 14, now)
      for (const [title, description, conclusion] of sample(rewards, [4, 1, 0][at % 3]!))
        state.add('awards', { id: newId(state), student_id: student.id, title, description, conclusion, create_time: later(now, -randomInt(1, 20)) })
      state.change('accounts', student, { days: daysOf(state, student, now) })
    }
  }

  const kept = sample(state.homework.flatMap(homework => homework.subHomework.map(task => ({ teacher_id: homework.teacher_id, content: task.homework_content }))), 40)
  state.add('tasks', ...kept.map((task, at) => ({ id: newId(state), is_lock: at % 6 ? 0 as const : 1 as const, ...task })))
  return state
}

/** Takes a student up the first steps of the stage challenge. */
function climb(state: State, { id: student_id }: Account, steps: number, now: string) {
  for (const { id: sub_through_id, through_id, taskitem } of state.stages.flatMap(stage => stage.subThrough).slice(0, steps)) {
    const asked = sumBy(taskitem, ({ data }) => data.numberOfQuestion)
    const incorrect_count = asked < 5 ? 0 : randomInt(0, 2)
    state.add('stageRuns', {
      student_id,
      through_id,
      sub_through_id,
      star: starsFor(asked - incorrect_count, incorrect_count, stars),
      correct_count: asked - incorrect_count,
      incorrect_count,
      duration: asked * randomInt(4, 9),
      student_through_content: taskitem.map(() => ({ userAnswers: [], userAnswers1: [] })),
      time: later(now, -steps),
    })
  }
}

/** The days on which something was handed in, and a few more. */
function daysOf(state: State, { id }: Account, now: string) {
  const practised = [
    ...state.studentHomework.filter(own => own.student_id === id).flatMap(own => own.submissions),
    ...state.stageRuns.filter(run => run.student_id === id),
  ].map(run => dayOf(run.time))
  const looked = Array.from({ length: 12 }, (_, at) => dayOf(later(now, -randomInt(5 * at + 1, 5 * at + 5))))
  return [...new Set([...practised, ...looked])].sort()
}
