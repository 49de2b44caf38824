/**
 * Handlers for certificates. Teachers award some of them. Students earn the others by using the application on many
 * days.
 */
import type { StudentHandlers, TeacherHandlers } from './handlerTypes'
import type { Account, State, Submission } from './state'
import { sumBy } from 'es-toolkit'
import { findStudentOfTeacher } from './classes'
import { createId } from './state'
import { formatTimestamp, getDateOfTimestamp } from './timestamps'
import { getRequestedPage, rejectRequest, validateId, validateList, validateText } from './validation'

/**
 * Certificates for regular use. `days` is the number of days on which a student must use the application to get one.
 */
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
 * Returns false if a task was submitted again, but not done again. This happens when a student corrects the mistakes of
 * a homework: tasks without mistakes are submitted again with a duration of 0. Oral tasks always have a duration of 0
 * and no answers, so they always count.
 */
function wasReallyDone(submission: Submission, index: number, submissions: readonly Submission[]): boolean {
  return submission.duration > 0 || submission.incorrect_count > 0 || !submission.student_homework_content.userAnswers.length
    || !submissions.slice(0, index).some(earlierSubmission => earlierSubmission.sub_homework_id === submission.sub_homework_id)
}

/** Returns a student's attempts at homework tasks and stages, without tasks that were only submitted again. */
function getAttempts(state: State, student: Account) {
  return [
    ...state.studentHomework.filter(copy => copy.student_id === student.id).flatMap(copy => copy.submissions.filter(wasReallyDone)),
    ...state.stageRuns.filter(attempt => attempt.student_id === student.id),
  ]
}

export function createStudentCertificateHandlers(state: State) {
  return {
    awardList(student) {
      const attempts = getAttempts(state, student)
      const awardList = milestones.map(([condition_day, name], index) => {
        const date = student.days[condition_day - 1]
        return { id: index + 1, name, active: date !== undefined, date: date ?? '', condition_day }
      })
      return {
        loginDays: student.days.length,
        totalCount: sumBy(attempts, attempt => attempt.correct_count + attempt.incorrect_count),
        totalTime: sumBy(attempts, attempt => attempt.duration),
        totalAwardCount: awardList.filter(award => award.active).length + state.awards.filter(award => award.student_id === student.id).length,
        awardList,
      }
    },
    getUserData: student => ({
      totalCount: new Set(getAttempts(state, student).map(attempt => getDateOfTimestamp(attempt.time))).size,
      day: student.days.length,
      rewardList: state.awards
        .filter(award => award.student_id === student.id)
        .map(({ id, title, description, conclusion, create_time }) => ({ id, title, description, conclusion, create_time }))
        .reverse(),
    }),
  } satisfies Partial<StudentHandlers>
}

export function createTeacherCertificateHandlers(state: State) {
  const findOwnTemplate = (teacher: Account, uncheckedId: unknown) => {
    const templateId = validateId(uncheckedId)
    return state.rewards.find(reward => reward.id === templateId && reward.teacher_id === teacher.id) ?? rejectRequest('找不到该奖状，请刷新后重试')
  }
  return {
    getRewardList: (teacher, request) => ({
      list: getRequestedPage(state.rewards
        .filter(reward => reward.teacher_id === teacher.id)
        .map(({ id, title, description, conclusion }) => ({ id, title, description, conclusion }))
        .reverse(), request),
    }),
    createReward(teacher, request) {
      const title = validateText(request.title, '请输入奖项名称，最多6个字', 6)
      const description = validateText(request.description, '请输入获奖描述，最多12个字', 12)
      const conclusion = validateText(request.conclusion, '请输入结束语，最多8个字', 8)
      state.add('rewards', { id: createId(state), teacher_id: teacher.id, title, description, conclusion })
    },
    deleteReward(teacher, request) {
      state.remove('rewards', findOwnTemplate(teacher, request.id))
    },
    awardsReward(teacher, request) {
      const { title, description, conclusion } = findOwnTemplate(teacher, request.reward_id)
      const students = validateList(request.student_ids, uncheckedId => findStudentOfTeacher(state, teacher, uncheckedId), '请勾选学生')
      if (!students.length)
        rejectRequest('请勾选学生')
      const create_time = formatTimestamp()
      for (const { id: student_id } of new Set(students))
        state.add('awards', { id: createId(state), student_id, title, description, conclusion, create_time })
    },
  } satisfies Partial<TeacherHandlers>
}
