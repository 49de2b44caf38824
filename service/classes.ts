/** Handlers for the classes of a teacher, their students, and the statistics of the students. */
import type { Database } from './database'
import type { TeacherHandlers } from './handlerTypes'
import type { Account, StudentHomework } from './schema'
import { timeFormat } from '@/utils/dates'
import { createId } from './ids'
import { selectRequestedPage } from './pages'
import { addStatistics, summarizeHomeworkStatistics } from './statistics'
import { rejectRequest, validateId, validateList, validateOption, validatePeriod, validateText } from './validation'

interface SchoolClass { id: number, name: string }

/**
 * Checks no owner, so the handlers below pass a class ID that came from getClassesOfTeacher or
 * findClassOfTeacher.
 */
export const getStudentsOfClass = (database: Database, classId: number): Account[] => database.selectAll('SELECT * FROM accounts WHERE classes_id = :classId ORDER BY id', { classId })

/**
 * Leaves out closed classes, so a deleted class can't be found or edited again, and its name is
 * free for a new class.
 */
function getClassesOfTeacher(database: Database, teacher: Account): SchoolClass[] {
  return database.selectAll('SELECT id, name FROM classes WHERE teacher_id = :teacher_id AND NOT closed ORDER BY id', { teacher_id: teacher.id })
}

/**
 * Searches among the teacher's own open classes, not by ID alone. A class of another teacher
 * therefore gets the same rejection as one that doesn't exist.
 */
export function findClassOfTeacher(database: Database, teacher: Account, uncheckedId: unknown): SchoolClass {
  const classId = validateId(uncheckedId)
  return getClassesOfTeacher(database, teacher).find(schoolClass => schoolClass.id === classId) ?? rejectRequest('找不到该班级，请刷新后重试')
}

/** Returns the SQL condition that a column contains `:searchText`. Ignores the case of the letters A to Z only. */
export const containsSearchText = (column: string): string => `instr(lower(${column}), lower(:searchText))`

/** Selects the students in all classes of a teacher. The parameter is `:teacher_id`. */
const studentsQuery = `
  SELECT student.id, student.name AS nickname, classes.name AS classes_name
  FROM classes JOIN accounts AS student ON student.classes_id = classes.id
  WHERE classes.teacher_id = :teacher_id AND NOT classes.closed`

interface StudentOfTeacher { id: number, nickname: string, classes_name: string }

/**
 * The shared query ends inside its WHERE clause, so a further condition can follow with AND. A
 * student whose class is closed or belongs to another teacher gives no row and is rejected.
 */
export function findStudentOfTeacher(database: Database, teacher: Account, uncheckedId: unknown): StudentOfTeacher {
  return database.selectFirst<StudentOfTeacher>(`${studentsQuery} AND student.id = :id`, { id: validateId(uncheckedId), teacher_id: teacher.id })
    ?? rejectRequest('找不到该学生，请刷新后重试')
}

/**
 * Selects the homework that a student had from a teacher during a period, newest first. The parameters are
 * `:student_id`, `:teacher_id`, `:from` and `:to`.
 */
const homeworkInPeriodQuery = `
  SELECT studentHomework.*, homework.title
  FROM studentHomework JOIN homework ON homework.id = studentHomework.homework_id
  WHERE studentHomework.student_id = :student_id AND homework.teacher_id = :teacher_id AND NOT homework.withdrawn
    -- A homework that ends at 00:00 belongs to the day before, so compare its end with ">", not with ">=".
    AND homework.start_time <= :to AND homework.end_time > :from`

export function createSchoolClassHandlers(database: Database) {
  // A classes_id of 0 means no class: delStudent and delClass write it, and addStudent accepts a
  // student who has it.
  const moveToClass = (studentId: number, classes_id: number) => database.update('accounts', studentId, { classes_id })
  // Returns the validated name, or rejects a name that another open class of this teacher has.
  // When class 7 is renamed, ignoredClassId is 7, so saving it under its unchanged name passes.
  // Without ignoredClassId any match counts, because no class ID equals undefined.
  const checkNewName = (teacher: Account, value: unknown, ignoredClassId?: number) => {
    const name = validateText(value, '请输入班级名称，最多30个字', 30)
    return getClassesOfTeacher(database, teacher).some(schoolClass => schoolClass.name === name && schoolClass.id !== ignoredClassId) ? rejectRequest('已有同名班级，请换一个名称') : name
  }
  // The spread period has to supply `from` and `to`, the names that the query binds. The
  // statistics of the single homework rows are then reduced to one summary.
  const summarizeHomework = (teacher: Account, student: StudentOfTeacher, period: ReturnType<typeof validatePeriod>) => {
    const homework = database.selectAll<StudentHomework>(homeworkInPeriodQuery, { student_id: student.id, teacher_id: teacher.id, ...period })
    return summarizeHomeworkStatistics(addStatistics(database, homework).map(({ statistics }) => statistics))
  }
  return {
    // The subquery counts per class, so a class without students stays in the list with a
    // studentCount of 0. A plain join with accounts would drop it.
    getClassLists: (teacher, request) => ({
      lists: selectRequestedPage(database, request, `
        SELECT id, name, (SELECT count(*) FROM accounts WHERE classes_id = classes.id) AS studentCount
        FROM classes WHERE teacher_id = :teacher_id AND NOT closed ORDER BY id
      `, { teacher_id: teacher.id }),
    }),
    addClass(teacher, request) {
      const name = checkNewName(teacher, request.name)
      database.insert('classes', { id: createId(database), teacher_id: teacher.id, name })
    },
    editClass(teacher, request) {
      const { id } = findClassOfTeacher(database, teacher, request.id)
      database.update('classes', id, { name: checkNewName(teacher, request.name, id) })
    },
    delClass(teacher, request) {
      for (const { id } of validateList(request.id, uncheckedId => findClassOfTeacher(database, teacher, uncheckedId))) {
        // Without this step the students would keep the ID of the closed class. addStudent would
        // then refuse them as members of another class, while delStudent couldn't find them,
        // because studentsQuery skips closed classes.
        database.run('UPDATE accounts SET classes_id = 0 WHERE classes_id = :id', { id })
        database.update('classes', id, { closed: true })
      }
    },
    classDetail: (teacher, request) => ({
      info: {
        student: getStudentsOfClass(database, findClassOfTeacher(database, teacher, request.id).id).map(({ id, name, account, avatar }) => ({ id, nickname: name, account, avatar })),
      },
    }),
    addStudent(teacher, request) {
      const schoolClass = findClassOfTeacher(database, teacher, request.classes_id)
      const account = validateText(request.account, '请输入学生账号')
      // The condition on side keeps an account that isn't a student's from being put into a class.
      const student = database.selectFirst<Account>('SELECT * FROM accounts WHERE account = :account AND side = \'student\'', { account })
        ?? rejectRequest('没有这个学生账号，请核对后重试')
      // A student can be added only from no class, so adding never takes one away from another
      // class. rejectRequest has to throw here: if it returned, moveToClass below would still run.
      if (student.classes_id)
        rejectRequest(student.classes_id === schoolClass.id ? '该学生已在本班' : '该学生已在其他班级，请先从原班级移除')
      moveToClass(student.id, schoolClass.id)
    },
    editStudent(teacher, request) {
      const student = findStudentOfTeacher(database, teacher, request.id)
      database.update('accounts', student.id, { name: validateText(request.nickname, '请输入学生姓名，最多20个字', 20) })
    },
    delStudent(teacher, request) {
      validateList(request.id, uncheckedId => findStudentOfTeacher(database, teacher, uncheckedId)).forEach(student => moveToClass(student.id, 0))
    },
    studentClassList: teacher => ({
      list: getClassesOfTeacher(database, teacher).map(({ id, name }) => ({ id, name, student: getStudentsOfClass(database, id).map(student => ({ id: student.id, nickname: student.name })) })),
    }),

    viewStudents(teacher, request) {
      const requestedPeriod = validatePeriod(request)
      const searchText = typeof request.key === 'string' ? request.key.trim() : ''
      // The parentheses around the two search conditions are needed because AND binds tighter than
      // OR. Without them, a match on the class name alone would be enough, and students of other
      // teachers would appear in the list.
      const studentPage = selectRequestedPage<StudentOfTeacher>(
        database,
        request,
        `${studentsQuery} AND (${containsSearchText('student.name')} OR ${containsSearchText('classes.name')}) ORDER BY classes.id, student.id`,
        { teacher_id: teacher.id, searchText },
      )
      // The summaries are made after paging, so homework is queried just for the students on the
      // requested page. `data` has to follow the spread to replace the plain rows.
      return {
        list: {
          ...studentPage,
          data: studentPage.data.map(student => ({ ...student, ...summarizeHomework(teacher, student, requestedPeriod) })),
        },
      }
    },
    viewStudentStatistical(teacher, request) {
      const student = findStudentOfTeacher(database, teacher, request.id)
      const { nickname, classes_name } = student
      return { nickname, classes_name, ...summarizeHomework(teacher, student, validatePeriod(request)) }
    },
    viewStudentSituation(teacher, request) {
      const student = findStudentOfTeacher(database, teacher, request.student_id)
      // '0' and '1' each have a branch in the CASE below. The remaining option, which also stands
      // in for a missing is_comment, reaches ELSE and filters nothing.
      const commentFilter = validateOption(request.is_comment ?? '', ['', '0', '1'])
      const homeworkPage = selectRequestedPage<StudentHomework & { title: string }>(
        database,
        request,
        `${homeworkInPeriodQuery}
          AND CASE :commentFilter
            WHEN '0' THEN studentHomework.comment = ''
            WHEN '1' THEN studentHomework.comment <> ''
            ELSE TRUE
          END
          ORDER BY studentHomework.id DESC`,
        { student_id: student.id, teacher_id: teacher.id, commentFilter, ...validatePeriod(request) },
      )
      // Destructuring takes `first` and `last` out of the statistics, so they don't reach the
      // answer. The two formatted times have to follow the spread, or the unformatted values would
      // overwrite them. The nickname comes from the student found above, because the homework
      // query doesn't select it.
      return {
        list: {
          ...homeworkPage,
          data: addStatistics(database, homeworkPage.data).map(({ id, student_id, title, comment, statistics: { first, last, ...statistics } }) => ({
            id,
            student_id,
            nickname: student.nickname,
            title,
            comment,
            ...statistics,
            totalTime: timeFormat(statistics.totalTime),
            firstTotalTime: timeFormat(statistics.firstTotalTime),
          })),
        },
      }
    },
  } satisfies Partial<TeacherHandlers>
}
