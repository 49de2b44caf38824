/** Handlers for the stage challenge (闯关): the stages, and the stars that students earn. */
import type { StudentHandlers } from './handlerTypes'
import type { State } from './state'
import type { ThroughStar } from '@/config/service'
import { createAttemptIfNew } from './attempts'
import { getRequestedPage, rejectRequest, validateAnswers, validateId, validateList, validateOption, validateSeconds, validateWholeNumber } from './validation'

export const starThresholds: ThroughStar[] = [{ rate: 60, star: 1 }, { rate: 80, star: 2 }, { rate: 100, star: 3 }]

export function createStageChallengeHandlers(state: State) {
  return {
    // The reply contains all stages on one page, so that the student edition needs no second request.
    studentThrough: student => ({
      list: getRequestedPage(state.stages.map(({ id, title, subThrough }) => ({
        id,
        title,
        subThroughCount: subThrough.length,
        subThrough,
        studentThrough: state.stageRuns
          .filter(attempt => attempt.student_id === student.id && attempt.through_id === id)
          .map(({ through_id, sub_through_id, star }) => ({ through_id, sub_through_id, star })),
      })), {}),
    }),
    getStarRange: () => ({ through_star: starThresholds }),
    sumbitStudentThrough(student, request) {
      const through_id = validateId(request.through_id)
      const sub_through_id = validateId(request.sub_through_id)
      const { taskitem } = state.stages.find(stage => stage.id === through_id)?.subThrough.find(subStage => subStage.id === sub_through_id)
        ?? rejectRequest('找不到该关卡，请刷新后重试')
      const attempt = createAttemptIfNew(state.stageRuns, request, {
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
      })
      if (attempt)
        state.add('stageRuns', attempt)
    },
  } satisfies Partial<StudentHandlers>
}
