import type { TaskRow } from '../exercise'
import type { PageList, PageQuery } from './call'
import type * as R from './records'
import { del, get, post, put } from './call'

/** First and last day of a period, such as "2024-05-01". */
export interface Period { start_time: string, end_time: string }

/** Null if the class was deleted and the service doesn't keep its name. */
type ClassOfHomework = { classes_name: string, studen_count: number } | null

export const teacherCalls = {
  login: post<{ account: string, password: string }, { 'Teacher-Token': string }>('/teacher/login/login'),
  logout: post('/teacher/login/logout'),
  getUserInfo: get<void, R.UserInfo>('/teacher/user/getInfo'),
  /** The request must contain exactly one field. */
  updateUserInfo: put<Partial<R.User>>('/teacher/user/save'),
  setPwd: put<R.PasswordChange>('/teacher/user/resetPassword'),
  getPersonal: get<void, R.Institution>('/teacher/setting/getPersonal'),
  getVersion: get<void, R.VersionInfo>('/teacher/upgrade/getVersion'),
  getActionLists: get<void, { list: { id: number, name: string }[] }>('/teacher/actionOrder/listv2'),

  /**
   * Returns one page of classes for 班级管理 (class management). If no page is requested, returns all classes, for example
   * to select the students for a homework or a certificate.
   */
  getClassLists: get<PageQuery | void, { lists: PageList<{ id: number, name: string, studentCount: number }> }>('/teacher/classes/index'),
  addClass: post<{ name: string }>('/teacher/classes/save'),
  editClass: put<{ id: string, name: string }>('/teacher/classes/update'),
  delClass: del<{ id: [number] }>('/teacher/classes/delete'),
  /** Returns all students of a class. The screens of this repository never send `page`. */
  classDetail: get<{ id: string, page?: string }, { info: { student: R.Student[] } }>('/teacher/classes/detail'),
  addStudent: post<{ account: string, classes_id: string }>('/teacher/student/save'),
  editStudent: put<{ id: string, nickname: string }>('/teacher/student/update'),
  delStudent: post<{ id: [number] }>('/teacher/student/delete'),
  /** Returns all classes with their students. Only other editions use this call, so the reply has no type here. */
  studentClassList: post<void, unknown>('/teacher/student/studentClassList'),

  viewStudents: get<PageQuery & Period & { key?: string }, { list: PageList<{
    id: number
    nickname: string
    classes_name: string
    totalCount: number
    notCount: number
    totalSmallCount: number
    correctRate: string
  }> }>('/teacher/student/list'),
  /** `is_comment` filters the homework: "" all, "0" without a comment, "1" with a comment. */
  viewStudentSituation: get<PageQuery & Period & { student_id: number, is_comment: '' | '0' | '1' }, { list: PageList<{
    id: number
    student_id: number
    nickname: string
    title: string
    done: 0 | 1
    done_time: string
    comment: string
    totalSmallCount: number
    incorrectTotalCount: number
    /** Hours, minutes and seconds, such as "00:05:25". */
    totalTime: string
    firstTotalTime: string
    firstCorrectRate: string
  }> }>('/teacher/studentHomework/list'),
  viewStudentStatistical: get<Period & { id: number }, {
    nickname: string
    classes_name: string
    totalCount: number
    notCount: number
    totalSmallCount: number
    correctRate: string
    firstCorrectRate: string
  }>('/teacher/student/detail'),
  /**
   * Returns one student's answers to one homework. Each student has a copy of the homework, and `id` is the id of this
   * copy.
   */
  viewStudentDetail: get<{ id: string, student_id: string }, {
    homework: { title: string }
    subHomework: R.SubHomework[]
    studentSubHomework: R.StudentSubHomework[]
    /** In seconds, but in the reply of `viewStudentSituation` it is a text such as "00:05:25". */
    totalTime: number
  }>('/teacher/studentHomework/detail'),
  getPhrasesList: get<PageQuery, { list: { id: number, content: string }[] }>('/teacher/studentHomework/getCommonPhrasesList'),
  savePhrases: post<{ content: string }>('/teacher/studentHomework/saveCommonPhrases'),
  delPhrases: del<{ id: number }>('/teacher/studentHomework/deleteCommonPhrases'),
  /** `id` is the id of the student's copy of the homework. */
  submitComment: post<{ id: number, evaluate: string }>('/teacher/studentHomework/submitComment'),

  addTask: post<R.HomeworkPublishBody>('/teacher/homework/save', ['message_id']),
  /** `status` filters the homework: 0 all, 1 running, 2 not started, 3 expired. */
  homeworkList: get<PageQuery & { status?: number | string, key?: string }, { list: PageList<{
    id: number
    title: string
    start_time: string
    end_time: string
    classes: ClassOfHomework
    notCount: number
    notCommentCount: number
  }> }>('/teacher/homework/list'),
  homeworkDetail: get<{ id: string }, {
    id: number
    classes_id: number
    classes: ClassOfHomework
    title: string
    status: number
    start_time: string
    end_time: string
    ruls: string
    subHomework: R.SubHomework[]
    studentHomework: { id: number, student_id: number, done: 0 | 1 }[]
  }>('/teacher/homework/detail'),
  /** Returns the results of one homework, with one row for each student who got it. */
  getStudentList: get<PageQuery & { homework_id: string }, { list: PageList<{
    /** Id of the student's copy of the homework. */
    id: number
    student_id: number
    nickname: string
    done_time: string
    incorrectTotalCount: number
    correctRate: string
    comment: string
  }> }>('/teacher/homework/getStudentList'),
  homeworkCancel: post<{ id: number }>('/teacher/homework/cancel'),
  redoHomework: post<{ id: number }>('/teacher/homework/redoHomework'),

  userTaskList: get<PageQuery, { list: PageList<{ id: number, is_lock: 0 | 1, user_id: number, content: TaskRow }> }>('/teacher/userTask/list'),
  userTaskSave: post<{ content: TaskRow }>('/teacher/userTask/save'),
  lockTask: post<{ id: number }>('/teacher/userTask/lockTask'),
  userTaskUpdate: post<{ id: number, title: string }>('/teacher/userTask/update'),
  userTaskDelete: del<{ id: number }>('/teacher/userTask/delete'),

  getRewardList: get<PageQuery, { list: PageList<R.Reward> }>('/teacher/user/getRewardList'),
  createReward: post<Omit<R.Reward, 'id'>>('/teacher/user/createReward'),
  deleteReward: del<{ id: number }>('/teacher/user/deleteReward'),
  awardsReward: post<{ student_ids: number[], reward_id: number }>('/teacher/student/awards'),
}
