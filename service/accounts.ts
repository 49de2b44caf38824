/** Handlers of the service calls for signing in and out, and for changes to the user's own account. */
import type { StudentHandlers, TeacherHandlers } from './handlerTypes'
import type { Account, Role, Session, State } from './state'
import { Buffer } from 'node:buffer'
import { createHash, randomBytes, scryptSync, timingSafeEqual } from 'node:crypto'
import { contactDetails } from './institution'
import { validateAvatarAddress } from './pictures'
import { formatTimestamp, getDateOfTimestamp } from './timestamps'
import { rejectRequest, validateOption, validateText, validateWholeNumber } from './validation'

/** Maximum number of devices that are signed in to one account. If there are more, the oldest sign-in ends. */
const maxSessions = 10

const hashWithSalt = (password: string, salt: string) => scryptSync(password, salt, 32, { N: 1024 })

export function hashPassword(password: string): string {
  const salt = randomBytes(12).toString('base64url')
  return `${salt}.${hashWithSalt(password, salt).toString('base64url')}`
}

/** Number of wrong passwords in a row, and the time (`performance.now()`) until which further attempts are rejected. */
const failedAttempts = new WeakMap<Account, { wrong: number, until: number }>()

/**
 * Returns whether the password is right. After three wrong passwords in a row, the user must wait 1 s before the next
 * attempt. Each further wrong password doubles the wait, up to 1 min.
 */
function checkPassword(account: Account, password: unknown): boolean {
  const { wrong: wrongCount, until: blockedUntil } = failedAttempts.get(account) ?? { wrong: 0, until: 0 }
  const now = performance.now()
  if (now < blockedUntil)
    rejectRequest(`密码多次有误，请${Math.ceil((blockedUntil - now) / 1000)}秒后再试`)
  const [salt = '', hash = ''] = account.password.split('.')
  const isRight = typeof password === 'string' && password.length <= 200 && timingSafeEqual(hashWithSalt(password, salt), Buffer.from(hash, 'base64url'))
  if (isRight)
    failedAttempts.delete(account)
  else
    failedAttempts.set(account, { wrong: wrongCount + 1, until: wrongCount < 2 ? 0 : now + 1000 * Math.min(2 ** (wrongCount - 2), 60) })
  return isRight
}

/**
 * Only the hash of a token is stored and compared. So neither the data file nor the response time reveals a valid
 * token.
 */
const hashToken = (token: string) => createHash('sha256').update(token).digest('base64url')

export function findSession(state: State, token: string): Session | undefined {
  const hash = hashToken(token)
  return state.sessions.find(session => session.hash === hash)
}

const getSessions = (state: State, account: Account) => state.sessions.filter(session => session.account_id === account.id)

/** Records that the account is used today. Returns true at the first use of the day, and false after that. */
export function recordFirstUseToday(state: State, account: Account): boolean {
  const today = getDateOfTimestamp(formatTimestamp())
  if (account.days.at(-1) === today)
    return false
  state.change('accounts', account, { days: [...account.days, today] })
  return true
}

function signIn(state: State, role: Role, credentials: { account?: unknown, password?: unknown }): string {
  const account = state.accounts.find(account => account.side === role && account.account === credentials.account)
  if (!account || !checkPassword(account, credentials.password))
    rejectRequest('账号或密码错误')
  const token = randomBytes(24).toString('base64url')
  state.add('sessions', { account_id: account.id, hash: hashToken(token) })
  getSessions(state, account).slice(0, -maxSessions).forEach(session => state.remove('sessions', session))
  recordFirstUseToday(state, account)
  return token
}

/** The fields that users can change in their own account. Each function returns the checked value. */
const fieldValidators = {
  name: (value: unknown) => validateText(value, '请输入姓名，最多20个字', 20),
  avatar: validateAvatarAddress,
  read_plus: (value: unknown) => validateOption(value, [0, 1]),
  read_ten: (value: unknown) => validateOption(value, [0, 1]),
  action_order: (value: unknown) => validateWholeNumber(value) || rejectRequest('口诀顺序有误，请重新选择'),
  action: (value: unknown) => validateText(value, '口诀顺序有误，请重新选择'),
}
const isEditableField = (fieldName: string): fieldName is keyof typeof fieldValidators => Object.hasOwn(fieldValidators, fieldName)

/**
 * Creates the handlers that are the same for students and teachers. `deleteOldAvatar` is called with the address of an
 * avatar that a user has replaced.
 */
export function createAccountHandlers(state: State, deleteOldAvatar: (address: string) => Promise<void>) {
  return {
    /** Signs out only this device. The user's other devices stay signed in. */
    logout(_, __, session) {
      state.remove('sessions', session)
    },
    getUserInfo({ name, account, avatar, read_plus, read_ten, action_order, action, expire_time }) {
      return { userInfo: { name, account, avatar, read_plus, read_ten, action_order, action, expire_time }, setting: contactDetails }
    },
    async updateUserInfo(user, request) {
      const [[fieldName, newValue] = [''], ...otherFields] = Object.entries(request)
      if (!isEditableField(fieldName) || otherFields.length)
        rejectRequest('请一次修改一项资料')
      const { avatar: oldAvatar } = user
      state.change('accounts', user, { [fieldName]: fieldValidators[fieldName](newValue) })
      if (user.avatar !== oldAvatar)
        await deleteOldAvatar(oldAvatar)
    },
    /** Also signs out all other devices, because somebody who knows the old password may be signed in there. */
    setPwd(user, request, session) {
      if (!checkPassword(user, request.old_password))
        rejectRequest('原密码错误')
      // `validateText` removes spaces at both ends. The sign-in screens do the same, so the user can still sign in.
      const password = validateText(request.password, '请输入新密码', 100)
      if (request.password !== request.repassword)
        rejectRequest('两次输入的新密码不一致')
      state.change('accounts', user, { password: hashPassword(password) })
      getSessions(state, user).filter(otherSession => otherSession !== session).forEach(otherSession => state.remove('sessions', otherSession))
    },
  } satisfies Partial<StudentHandlers & TeacherHandlers>
}

export function createStudentSignInHandlers(state: State) {
  return {
    login: (_, request) => ({ 'Student-Token': signIn(state, 'student', request) }),
  } satisfies Partial<StudentHandlers>
}

export function createTeacherSignInHandlers(state: State) {
  return {
    login: (_, request) => ({ 'Teacher-Token': signIn(state, 'teacher', request) }),
  } satisfies Partial<TeacherHandlers>
}
