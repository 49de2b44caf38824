/** The stage challenge: its stages, and the stars that students earn. */
import type { StudentHandlers } from './handlers'
import type { State } from './state'
import type { ThroughStar } from '@/config/service'
import { answers, count, id, list, oneOf, page, refuse, seconds } from './check'
import { newRun } from './runs'

export const stars: ThroughStar[] = [{ rate: 60, star: 1 }, { rate: 80, star: 2 }, { rate: 100, star: 3 }]

export function stages(state: State) {
  return {
    // All of them on one page, since nobody has to ask for a further one.
    studentThrough: who => ({
      list: page(state.stages.map(({ id, title, subThrough }) => ({
        id,
        title,
        subThroughCount: subThrough.length,
        subThrough,
        studentThrough: state.stageRuns
          .filter(run => run.student_id === who.id && run.through_id === id)
          .map(({ through_id, sub_through_id, star }) => ({ through_id, sub_through_id, star })),
      })), {}),
    }),
    getStarRange: () => ({ through_star: stars }),
    sumbitStudentThrough(who, sent) {
      const through_id = id(sent.through_id)
      const sub_through_id = id(sent.sub_through_id)
      const { taskitem } = state.stages.find(stage => stage.id === through_id)?.subThrough.find(sub => sub.id === sub_through_id)
        ?? refuse('找不到该关卡，请刷新后重试')
      const run = newRun(state.stageRuns, sent, {
        student_id: who.id,
        through_id,
        sub_through_id,
        star: oneOf(sent.star, [0, 1, 2, 3]),
        correct_count: count(sent.correct_count),
        incorrect_count: count(sent.incorrect_count),
        duration: seconds(sent.duration),
        student_through_content: list(
          sent.student_through_content,
          (run, at) => answers(run, Array.from({ length: taskitem[at]!.data.numberOfQuestion }, () => 1)),
          '答案有误，请重试',
          taskitem.length,
        ),
      })
      if (run)
        state.add('stageRuns', run)
    },
  } satisfies Partial<StudentHandlers>
}
