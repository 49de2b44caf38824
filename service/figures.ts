/** Counts and rates. All of them follow from what the students sent in. */
import type { Homework, State, StudentHomework, Submission } from './state'
import { keyBy, sumBy } from 'es-toolkit'
import { rate } from '@/utils/practice/summary'

function counts(rows: (Submission | undefined)[]) {
  return {
    correct: sumBy(rows, row => row?.correct_count ?? 0),
    wrong: sumBy(rows, row => row?.incorrect_count ?? 0),
    time: sumBy(rows, row => row?.duration ?? 0),
  }
}

/** One student's work on one homework: each task counts with its latest run, or with its first. */
export function workFigures({ subHomework }: Homework, { submissions }: StudentHomework) {
  const runs = subHomework.map(task => submissions.filter(run => run.sub_homework_id === task.id))
  const first = counts(runs.map(own => own[0]))
  const last = counts(runs.map(own => own.at(-1)))
  const done = runs.every(own => own.length)
  return {
    done: done ? 1 as const : 0 as const,
    /** The moment when the last open task got its first run. */
    done_time: done ? runs.map(own => own[0]!.time).sort().at(-1) ?? '' : '',
    totalSmallCount: last.correct + last.wrong,
    incorrectTotalCount: last.wrong,
    correctRate: rate(last.correct, last.correct + last.wrong),
    totalTime: sumBy(submissions, run => run.duration),
    firstTotalTime: first.time,
    firstCorrectRate: rate(first.correct, first.correct + first.wrong),
    first,
    last,
  }
}

export interface Work { homework: Homework, own: StudentHomework, figures: ReturnType<typeof workFigures> }

/** Every homework that one student has had, newest first; withdrawn ones are gone. */
export function worksOf(state: State, student_id: number): Work[] {
  const homework = keyBy(state.homework, row => row.id)
  return state.studentHomework
    .filter(own => own.student_id === student_id)
    .map(own => ({ own, homework: homework[own.homework_id]! }))
    .filter(({ homework }) => !homework.withdrawn)
    .map(work => ({ ...work, figures: workFigures(work.homework, work.own) }))
    .reverse()
}

/** The summary of several works of one student. */
export function summary(works: Work[]) {
  const sum = (which: 'first' | 'last') => {
    const correct = sumBy(works, work => work.figures[which].correct)
    return { correct, all: correct + sumBy(works, work => work.figures[which].wrong) }
  }
  const first = sum('first')
  const last = sum('last')
  return {
    totalCount: works.length,
    notCount: works.filter(work => !work.figures.done).length,
    totalSmallCount: last.all,
    correctRate: rate(last.correct, last.all),
    firstCorrectRate: rate(first.correct, first.all),
  }
}
