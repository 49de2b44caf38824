/** Certificates: those that teachers award, and those that a student earns by coming back. */
import type { StudentHandlers, TeacherHandlers } from './handlers'
import type { Account, State, Submission } from './state'
import { sumBy } from 'es-toolkit'
import { id, list, page, refuse, text } from './check'
import { ownStudent } from './classes'
import { dayOf, stamp } from './dates'
import { newId } from './state'

/** Days of use, and what they earn. */
const milestones: [days: number, name: string][] = [
  [1, '初来乍到'],
  [3, '渐入佳境'],
  [7, '一周之星'],
  [15, '持之以恒'],
  [30, '满月达人'],
  [60, '勤学小将'],
  [100, '百日之星'],
  [180, '半年标兵'],
  [365, '全年冠军'],
]

/**
 * When mistakes are done again, the tasks without one are handed in once more as well, all right and in no time: nobody did
 * them again. An oral task takes no time either, and has no answers.
 */
function wasDone(run: Submission, at: number, runs: readonly Submission[]) {
  return run.duration > 0 || run.incorrect_count > 0 || !run.student_homework_content.userAnswers.length
    || !runs.slice(0, at).some(earlier => earlier.sub_homework_id === run.sub_homework_id)
}

/** Everything that one student ever ran, in homework and stages. */
function runsOf(state: State, student: Account) {
  return [
    ...state.studentHomework.filter(own => own.student_id === student.id).flatMap(own => own.submissions.filter(wasDone)),
    ...state.stageRuns.filter(run => run.student_id === student.id),
  ]
}

export function studentCertificates(state: State) {
  return {
    awardList(who) {
      const runs = runsOf(state, who)
      const awardList = milestones.map(([condition_day, name], at) => {
        const date = who.days[condition_day - 1]
        return { id: at + 1, name, active: date !== undefined, date: date ?? '', condition_day }
      })
      return {
        loginDays: who.days.length,
        totalCount: sumBy(runs, run => run.correct_count + run.incorrect_count),
        totalTime: sumBy(runs, run => run.duration),
        totalAwardCount: awardList.filter(award => award.active).length + state.awards.filter(award => award.student_id === who.id).length,
        awardList,
      }
    },
    getUserData: who => ({
      totalCount: new Set(runsOf(state, who).map(run => dayOf(run.time))).size,
      day: who.days.length,
      rewardList: state.awards
        .filter(award => award.student_id === who.id)
        .map(({ id, title, description, conclusion, create_time }) => ({ id, title, description, conclusion, create_time }))
        .reverse(),
    }),
  } satisfies Partial<StudentHandlers>
}

export function teacherCertificates(state: State) {
  const own = (teacher: Account, sent: unknown) => {
    const wanted = id(sent)
    return state.rewards.find(reward => reward.id === wanted && reward.teacher_id === teacher.id) ?? refuse('找不到该奖状，请刷新后重试')
  }
  return {
    getRewardList: (who, sent) => ({
      list: page(state.rewards
        .filter(reward => reward.teacher_id === who.id)
        .map(({ id, title, description, conclusion }) => ({ id, title, description, conclusion }))
        .reverse(), sent),
    }),
    createReward(who, sent) {
      const title = text(sent.title, '请输入奖项名称，最多6个字', 6)
      const description = text(sent.description, '请输入获奖描述，最多12个字', 12)
      const conclusion = text(sent.conclusion, '请输入结束语，最多8个字', 8)
      state.add('rewards', { id: newId(state), teacher_id: who.id, title, description, conclusion })
    },
    deleteReward(who, sent) {
      state.remove('rewards', own(who, sent.id))
    },
    awardsReward(who, sent) {
      const { title, description, conclusion } = own(who, sent.reward_id)
      const students = list(sent.student_ids, one => ownStudent(state, who, one), '请勾选学生')
      if (!students.length)
        refuse('请勾选学生')
      const create_time = stamp()
      for (const { id: student_id } of new Set(students))
        state.add('awards', { id: newId(state), student_id, title, description, conclusion, create_time })
    },
  } satisfies Partial<TeacherHandlers>
}
