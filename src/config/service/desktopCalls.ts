/**
 * Service calls of the two desktop editions. The screens that use these calls are not in this repository, so the exact
 * types of some requests and replies are not known here.
 */
import type { PasswordChange, User, UserInfo } from './records'
import { get, post, put } from './call'

interface SignIn { account: string, password: string }

export const classroomCalls = {
  login: post<SignIn, { token: string }>('/classroom/login/login'),
  logout: post('/classroom/login/logout'),
  getUserInfo: post<void, UserInfo>('/classroom/user/getInfo'),
  updateUserInfo: put<Partial<User>>('/classroom/user/save'),
  setPwd: put<PasswordChange>('/classroom/user/resetPassword'),
  /** Returns lists of background music and pictures. */
  getLists: get<void, { lists: unknown[] }>('/classroom/config/getLists'),
  getActionLists: get('/topic/actionOrder/list'),
  getCourseLists: get('/classroom/courseStandard/list'),
  getCampusLists: get('/classroom/class_date/getCampusLists'),
  getClassDateLists: get<object>('/classroom/class_date/getLists'),
  getStudentLists: get<object>('/classroom/class_date/getStudentLists'),
  signIn: post<object>('/classroom/class_date/signIn'),
}

export const testpaperCalls = {
  login: post<SignIn>('/topic/login/login'),
  logout: post('/topic/login/logout'),
  getUserInfo: post<void, UserInfo>('/topic/user/getInfo'),
  updateUserInfo: put<Partial<User>>('/topic/user/save'),
  setPwd: put<PasswordChange>('/topic/user/resetPassword'),
  submitQa: put<object>('/qa'),
}
