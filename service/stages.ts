/** Handlers for the stage challenge (闯关): the stages, and the stars that students earn. */
import type { Database } from './database'
import type { StudentHandlers } from './handlerTypes'
import type { Attempt, Stage } from './schema'
import type { StudentThrough, ThroughStar } from '@/config/service'
import { createAttemptIfNew } from './attempts'
import { selectRequestedPage } from './pages'
import { rejectRequest, validateAnswers, validateId, validateList, validateOption, validateSeconds, validateWholeNumber } from './validation'

export const starThresholds: ThroughStar[] = [{ rate: 60, star: 1 }, { rate: 80, star: 2 }, { rate: 100, star: 3 }]

export function createStageChallengeHandlers(database: Database) {
  return {
    // The reply contains all stages on one page, so that the student edition needs no second request.
    studentThrough(student) {
      const stagePage = selectRequestedPage<Stage>(database, {}, 'SELECT * FROM stages ORDER BY id')
      const results = database.selectAll<StudentThrough>('SELECT through_id, sub_through_id, star FROM stageRuns WHERE student_id = :id ORDER BY rowid', { id: student.id })
      return {
        list: {
          ...stagePage,
          data: stagePage.data.map(({ id, title, subThrough }) => ({
            id,
            title,
            subThroughCount: subThrough.length,
            subThrough,
            studentThrough: results.filter(result => result.through_id === id),
          })),
        },
      }
    },
    getStarRange: () => ({ through_star: starThresholds }),
    sumbitStudentThrough(student, request) {
      const through_id = validateId(request.through_id)
      const sub_through_id = validateId(request.sub_through_id)
      const stage = database.selectFirst<Stage>('SELECT * FROM stages WHERE id = :through_id', { through_id })
      const { taskitem } = stage?.subThrough.find(subStage => subStage.id === sub_through_id) ?? rejectRequest('找不到该关卡，请刷新后重试')
      const attempt = createAttemptIfNew(request, {
        student_id: student.id,
        through_id,
        sub_through_id,
        star: validateOption(request.star, [0, 1, 2, 3]),
        correct_count: validateWholeNumber(request.correct_count),
        incorrect_count: validateWholeNumber(request.incorrect_count),
        duration: validateSeconds(request.duration),
        student_through_content: validateList(
          request.student_through_content,
          (uncheckedAnswers, index) => validateAnswers(uncheckedAnswers, Array.from({ length: taskitem[index]!.data.numberOfQuestion }, () => 1)),
          '答案有误，请重试',
          taskitem.length,
        ),
      }, ({ run_id, run_device }) => database.selectAll<Attempt>(`
        SELECT time, run_id, run_device, run_number FROM stageRuns
        WHERE student_id = :student_id AND (run_id = :run_id OR run_device = :run_device) ORDER BY rowid
      `, { student_id: student.id, run_id, run_device }))
      if (attempt)
        database.insert('stageRuns', attempt)
    },
  } satisfies Partial<StudentHandlers>
}
