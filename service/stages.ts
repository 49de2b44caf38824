/** Handlers for the stage challenge (闯关): the stages, and the stars that students earn. */
import type { StudentHandlers } from './handlers'
import type { State } from './state'
import type { ThroughStar } from '@/config/service'
import { answers, count, id, list, oneOf, page, refuse, seconds } from './check'
import { newRun } from './runs'

export const stars: ThroughStar[] = [{ rate: 60, star: 1 }, { rate: 80, star: 2 }, { rate: 100, star: 3 }]

export function stages(state: State) {
  return {
    // Return all stages on one page, whatever page is requested.
    studentThrough: student => ({
      list: page(state.stages.map(({ id, title, subThrough }) => ({
        id,
        title,
        subThroughCount: subThrough.length,
        subThrough,
        studentThrough: state.stageRuns
          .filter(attempt => attempt.student_id === student.id && attempt.through_id === id)
          .map(({ through_id, sub_through_id, star }) => ({ through_id, sub_through_id, star })),
      })), {}),
    }),
    getStarRange: () => ({ through_star: stars }),
    sumbitStudentThrough(student, request) {
      const through_id = id(request.through_id)
      const sub_through_id = id(request.sub_through_id)
      const { taskitem } = state.stages.find(stage => stage.id === through_id)?.subThrough.find(subStage => subStage.id === sub_through_id)
        ?? refuse('找不到该关卡，请刷新后重试')
      const attempt = newRun(state.stageRuns, request, {
        student_id: student.id,
        through_id,
        sub_through_id,
        star: oneOf(request.star, [0, 1, 2, 3]),
        correct_count: count(request.correct_count),
        incorrect_count: count(request.incorrect_count),
        duration: seconds(request.duration),
        student_through_content: list(
          request.student_through_content,
          (uncheckedAnswers, index) => answers(uncheckedAnswers, Array.from({ length: taskitem[index]!.data.numberOfQuestion }, () => 1)),
          '答案有误，请重试',
          taskitem.length,
        ),
      })
      if (attempt)
        state.add('stageRuns', attempt)
    },
  } satisfies Partial<StudentHandlers>
}
