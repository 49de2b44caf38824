/** Handlers for the homework of a student, who reads the tasks and submits the answers. */
import type { StudentHandlers } from './handlerTypes'
import type { Account, State, Submission } from './state'
import type { HomeworkResult } from './statistics'
import { createAttemptIfNew, isLaterAttempt } from './attempts'
import { getHomeworkStatus, homeworkNotFoundMessage, homeworkStatus } from './homework'
import { calculateHomeworkStatistics, getHomeworkResults } from './statistics'
import { getRequestedPage, rejectRequest, validateAnswers, validateId, validateOption, validateSeconds, validateWholeNumber } from './validation'

/**
 * Returns the submissions with `attempt` added. An attempt that was made while the device was offline arrives late, so
 * it is inserted before later attempts at the same task.
 */
function insertAttempt(submissions: readonly Submission[], attempt: Submission): Submission[] {
  const laterAttemptIndex = submissions.findIndex(otherAttempt =>
    otherAttempt.sub_homework_id === attempt.sub_homework_id && isLaterAttempt(otherAttempt, attempt))
  if (laterAttemptIndex < 0)
    return [...submissions, attempt]
  return [...submissions.slice(0, laterAttemptIndex), attempt, ...submissions.slice(laterAttemptIndex)]
}

export function createStudentHomeworkHandlers(state: State) {
  function getStartedHomework(student: Account): HomeworkResult[] {
    return getHomeworkResults(state, student.id).filter(({ homework }) => getHomeworkStatus(homework) !== homeworkStatus.notStarted)
  }
  function findStartedHomework(student: Account, uncheckedId: unknown): HomeworkResult {
    const copyId = validateId(uncheckedId)
    return getStartedHomework(student).find(({ copy }) => copy.id === copyId) ?? rejectRequest(homeworkNotFoundMessage)
  }

  return {
    getStudentHomeworks(student, request) {
      const isExpired = validateOption(String(request.expired), ['0', '1']) === '1'
      const status = isExpired ? homeworkStatus.expired : homeworkStatus.running
      const rows = getStartedHomework(student)
        .filter(({ homework }) => getHomeworkStatus(homework) === status)
        .map(({ homework, copy, statistics }) => ({
          id: copy.id,
          title: homework.title,
          start_time: homework.start_time,
          end_time: homework.end_time,
          done: statistics.done,
          correctRate: statistics.correctRate,
          done_time: statistics.done_time,
          comment: copy.comment,
        }))
      return { list: getRequestedPage(rows, request) }
    },
    getStudentHomework(student, request) {
      const { homework, copy, statistics: { done, totalTime, correctRate, done_time } } = findStartedHomework(student, request.id)
      return {
        id: copy.id,
        homework: { title: homework.title, end_time: homework.end_time },
        subHomework: homework.subHomework,
        studentSubHomework: [...copy.submissions],
        done,
        comment: copy.comment,
        totalTime,
        correctRate,
        done_time,
      }
    },
    postStudentHomework(student, request) {
      const { homework, copy } = findStartedHomework(student, request.student_homework_id)
      const taskId = validateId(request.sub_homework_id)
      const task = homework.subHomework.find(({ id }) => id === taskId) ?? rejectRequest('作业中没有这一项，请刷新后重试')
      const { questions, questions1 } = task.homework_content.exercise
      // Some drills ask two questions at the same time. The longer question limits the length of both answers.
      const operandCounts = questions.map((operands, index) => Math.max(operands.length, questions1?.[index]?.length ?? 0))
      const attempt = createAttemptIfNew(copy.submissions, request, {
        sub_homework_id: taskId,
        duration: validateSeconds(request.duration),
        correct_count: validateWholeNumber(request.correct_count),
        incorrect_count: validateWholeNumber(request.incorrect_count),
        student_homework_content: validateAnswers(request.student_homework_content, operandCounts),
      })
      if (attempt)
        state.change('studentHomework', copy, { submissions: insertAttempt(copy.submissions, attempt) })
      return { done: calculateHomeworkStatistics(homework, copy).done }
    },
  } satisfies Partial<StudentHandlers>
}
