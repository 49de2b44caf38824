/**
 * Handlers for certificates. Teachers award some of them. Students earn the others by using the application on many
 * days.
 */
import type { Database } from './database'
import type { StudentHandlers, TeacherHandlers } from './handlerTypes'
import type { Account } from './schema'
import type { Reward } from '@/config/service'
import { sumBy } from 'es-toolkit'
import { findStudentOfTeacher } from './classes'
import { createId } from './ids'
import { selectRequestedPage } from './pages'
import { formatTimestamp, getDateOfTimestamp } from './timestamps'
import { rejectRequest, validateId, validateList, validateText } from './validation'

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

interface AttemptResult { correct_count: number, incorrect_count: number, duration: number, time: string }

/**
 * Selects the attempts of the student `:id` at homework tasks and stages.
 *
 * Leaves out tasks that were submitted again, but not done again. This happens when a student corrects the mistakes of
 * a homework: tasks without mistakes are submitted again with a duration of 0. Oral tasks always have a duration of 0
 * and no answers, so they always count.
 */
const attemptsQuery = `
  SELECT correct_count, incorrect_count, duration, time
  FROM submissions JOIN studentHomework ON studentHomework.id = submissions.student_homework_id
  WHERE studentHomework.student_id = :id AND (
    duration > 0
    OR incorrect_count > 0
    OR json_array_length(student_homework_content, '$.userAnswers') = 0
    OR NOT EXISTS (
      SELECT 1 FROM submissions AS earlier
      WHERE earlier.student_homework_id = submissions.student_homework_id
        AND earlier.sub_homework_id = submissions.sub_homework_id
        AND earlier.position < submissions.position
    )
  )
  UNION ALL
  SELECT correct_count, incorrect_count, duration, time FROM stageRuns WHERE student_id = :id`

export function createStudentCertificateHandlers(database: Database) {
  const getAttempts = ({ id }: Account) => database.selectAll<AttemptResult>(attemptsQuery, { id })
  const getDaysOfUse = ({ id }: Account) => database.selectAll<{ day: string }>('SELECT day FROM days WHERE account_id = :id ORDER BY day', { id }).map(({ day }) => day)
  const getAwards = ({ id }: Account) => database.selectAll<Reward & { create_time: string }>(`
    SELECT id, title, description, conclusion, create_time FROM awards WHERE student_id = :id ORDER BY id DESC
  `, { id })
  return {
    awardList(student) {
      const attempts = getAttempts(student)
      const daysOfUse = getDaysOfUse(student)
      const awardList = milestones.map(([condition_day, name], index) => {
        const date = daysOfUse[condition_day - 1]
        return { id: index + 1, name, active: date !== undefined, date: date ?? '', condition_day }
      })
      return {
        loginDays: daysOfUse.length,
        totalCount: sumBy(attempts, attempt => attempt.correct_count + attempt.incorrect_count),
        totalTime: sumBy(attempts, attempt => attempt.duration),
        totalAwardCount: awardList.filter(award => award.active).length + getAwards(student).length,
        awardList,
      }
    },
    getUserData: student => ({
      totalCount: new Set(getAttempts(student).map(attempt => getDateOfTimestamp(attempt.time))).size,
      day: getDaysOfUse(student).length,
      rewardList: getAwards(student),
    }),
  } satisfies Partial<StudentHandlers>
}

export function createTeacherCertificateHandlers(database: Database) {
  const findOwnTemplate = (teacher: Account, uncheckedId: unknown) =>
    database.selectFirst<Reward>('SELECT * FROM rewards WHERE id = :id AND teacher_id = :teacher_id', { id: validateId(uncheckedId), teacher_id: teacher.id })
    ?? rejectRequest('找不到该奖状，请刷新后重试')
  return {
    getRewardList: (teacher, request) => ({
      list: selectRequestedPage(database, request, `
        SELECT id, title, description, conclusion FROM rewards WHERE teacher_id = :teacher_id ORDER BY id DESC
      `, { teacher_id: teacher.id }),
    }),
    createReward(teacher, request) {
      const title = validateText(request.title, '请输入奖项名称，最多6个字', 6)
      const description = validateText(request.description, '请输入获奖描述，最多12个字', 12)
      const conclusion = validateText(request.conclusion, '请输入结束语，最多8个字', 8)
      database.insert('rewards', { id: createId(database), teacher_id: teacher.id, title, description, conclusion })
    },
    deleteReward(teacher, request) {
      database.run('DELETE FROM rewards WHERE id = :id', { id: findOwnTemplate(teacher, request.id).id })
    },
    awardsReward(teacher, request) {
      const { title, description, conclusion } = findOwnTemplate(teacher, request.reward_id)
      const students = validateList(request.student_ids, uncheckedId => findStudentOfTeacher(database, teacher, uncheckedId), '请勾选学生')
      if (!students.length)
        rejectRequest('请勾选学生')
      const create_time = formatTimestamp()
      for (const student_id of new Set(students.map(({ id }) => id)))
        database.insert('awards', { id: createId(database), student_id, title, description, conclusion, create_time })
    },
  } satisfies Partial<TeacherHandlers>
}
