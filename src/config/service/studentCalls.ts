import type { PageList, PageQuery } from './call'
import type * as R from './records'
// `vite.config.ts` also loads this file, and needs the full file name here.
import { get, post, put } from './call.ts'

const attemptMetadataFields: readonly (keyof R.AttemptMetadata)[] = ['run_id', 'run_device', 'run_number', 'ended_ago']

export const studentCalls = {
  login: post<{ account: string, password: string }, { 'Student-Token': string }>('/student/login/login'),
  logout: post('/student/login/logout'),
  getUserInfo: get<void, R.UserInfo>('/student/user/getInfo'),
  /** The request must contain exactly one field. */
  updateUserInfo: put<Partial<R.User>>('/student/user/save'),
  setPwd: put<R.PasswordChange>('/student/user/resetPassword'),
  getPersonal: get<void, R.Institution>('/student/setting/getPersonal'),
  getVersion: get<void, R.VersionInfo>('/student/upgrade/getVersion'),
  getPrivacy: get<void, { value: string }>('/student/setting/getInfo?name=stu_privacy_policy'),
  /** Students and teachers send their reports to the same address. */
  saveReport: post<{ selectText: string, reason: string }>('/teacher/user/saveReport'),
  uploadFile: post<FormData, { file_url: string }>('/student/file/put'),

  getApplicationModular: get<void, { list: { name: string, is_show: boolean }[] }>('/student/modular/list'),
  getActionLists: get<void, { list: { id: number, name: string }[] }>('/student/actionOrder/list'),

  getStudentHomeworks: get<PageQuery & { expired: 0 | 1 }, { list: PageList<R.HomeworkListItem> }>('/student/homework/list'),
  getStudentHomework: get<{ id: number | string }, R.HomeworkDetail>('/student/homework/detail'),
  /** `done` is 1 if the student has submitted all tasks of the homework. */
  postStudentHomework: post<R.HomeworkSubmission, { done: 0 | 1 }>('/student/homework/save', attemptMetadataFields),

  studentThrough: get<{ page: number } | void, { list: PageList<R.ThroughStage> }>('/student/through/list'),
  sumbitStudentThrough: post<R.ThroughSubmission>('/student/studentThrough/save', attemptMetadataFields),
  getStarRange: get<void, { through_star: R.ThroughStar[] }>('/student/setting/getThrough'),

  awardList: get<void, {
    loginDays: number
    /** Number of answered questions. */
    totalCount: number
    totalTime: number
    totalAwardCount: number
    awardList: { id: number, name: string, active: boolean, date: string, condition_day: number }[]
  }>('/student/user/awardList'),
  getUserData: get<void, {
    /** Number of days on which the student practised. */
    totalCount: number
    day: number
    rewardList: (R.Reward & { create_time: string })[]
  }>('/student/user/getUserData'),
}
