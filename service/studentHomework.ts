/** Handlers for the homework of a student, who reads the tasks and submits the answers. */
import type { Database } from './database'
import type { StudentHandlers } from './handlerTypes'
import type { Account, Homework, StudentHomework, Submission } from './schema'
import { createAttemptIfNew, isLaterAttempt } from './attempts'
import { getSubmissions, getTasks, homeworkNotFoundMessage, homeworkStatus, statusExpression } from './homework'
import { selectRequestedPage } from './pages'
import { addStatistics, calculateHomeworkStatistics } from './statistics'
import { formatTimestamp } from './timestamps'
import { rejectRequest, validateAnswers, validateId, validateOption, validateSeconds, validateWholeNumber } from './validation'

/** A student's copy of a homework, with the title and the period of the homework. */
type HomeworkOfStudent = StudentHomework & Pick<Homework, 'title' | 'start_time' | 'end_time'>

/** Selects all homework that a student can see. The parameters are `:student_id` and `:now`. */
const startedHomeworkQuery = `
  SELECT studentHomework.*, homework.title, homework.start_time, homework.end_time
  FROM studentHomework JOIN homework ON homework.id = studentHomework.homework_id
  WHERE studentHomework.student_id = :student_id AND NOT homework.withdrawn AND ${statusExpression} <> ${homeworkStatus.notStarted}`

/**
 * Returns the position of a new submission in the list of all submissions. An attempt that was made while the device
 * was offline arrives late, so it is inserted before later attempts at the same task.
 */
function findPosition(submissions: Submission[], attempt: Omit<Submission, 'student_homework_content'>): number {
  const laterAttemptIndex = submissions.findIndex(otherAttempt =>
    otherAttempt.sub_homework_id === attempt.sub_homework_id && isLaterAttempt(otherAttempt, attempt))
  return laterAttemptIndex < 0 ? submissions.length : laterAttemptIndex
}

export function createStudentHomeworkHandlers(database: Database) {
  function findStartedHomework(student: Account, uncheckedId: unknown): HomeworkOfStudent {
    return database.selectFirst<HomeworkOfStudent>(`${startedHomeworkQuery} AND studentHomework.id = :id`, { id: validateId(uncheckedId), student_id: student.id, now: formatTimestamp() })
      ?? rejectRequest(homeworkNotFoundMessage)
  }

  return {
    getStudentHomeworks(student, request) {
      const isExpired = validateOption(String(request.expired), ['0', '1']) === '1'
      const status = isExpired ? homeworkStatus.expired : homeworkStatus.running
      const homeworkPage = selectRequestedPage<HomeworkOfStudent>(
        database,
        request,
        `${startedHomeworkQuery} AND ${statusExpression} = :status ORDER BY studentHomework.id DESC`,
        { student_id: student.id, now: formatTimestamp(), status },
      )
      return {
        list: {
          ...homeworkPage,
          data: addStatistics(database, homeworkPage.data).map(({ id, title, start_time, end_time, comment, statistics: { done, correctRate, done_time } }) =>
            ({ id, title, start_time, end_time, done, correctRate, done_time, comment })),
        },
      }
    },
    getStudentHomework(student, request) {
      const { id, homework_id, title, end_time, comment } = findStartedHomework(student, request.id)
      const subHomework = getTasks(database, homework_id)
      const studentSubHomework = getSubmissions(database, id)
      const { done, totalTime, correctRate, done_time } = calculateHomeworkStatistics(subHomework.map(task => task.id), studentSubHomework)
      return { id, homework: { title, end_time }, subHomework, studentSubHomework, done, comment, totalTime, correctRate, done_time }
    },
    postStudentHomework(student, request) {
      const { id: student_homework_id, homework_id } = findStartedHomework(student, request.student_homework_id)
      const taskId = validateId(request.sub_homework_id)
      const tasks = getTasks(database, homework_id)
      const task = tasks.find(({ id }) => id === taskId) ?? rejectRequest('作业中没有这一项，请刷新后重试')
      const { questions, questions1 } = task.homework_content.exercise
      // Some drills ask two questions at the same time. The longer question limits the length of both answers.
      const operandCounts = questions.map((operands, index) => Math.max(operands.length, questions1?.[index]?.length ?? 0))
      const submissions = getSubmissions(database, student_homework_id)
      const attempt = createAttemptIfNew(request, {
        sub_homework_id: taskId,
        duration: validateSeconds(request.duration),
        correct_count: validateWholeNumber(request.correct_count),
        incorrect_count: validateWholeNumber(request.incorrect_count),
        student_homework_content: validateAnswers(request.student_homework_content, operandCounts),
      }, () => submissions)
      if (attempt) {
        const position = findPosition(submissions, attempt)
        database.run('UPDATE submissions SET position = position + 1 WHERE student_homework_id = :student_homework_id AND position >= :position', { student_homework_id, position })
        database.insert('submissions', { ...attempt, student_homework_id, position })
        submissions.push(attempt)
      }
      return { done: calculateHomeworkStatistics(tasks.map(({ id }) => id), submissions).done }
    },
  } satisfies Partial<StudentHandlers>
}
