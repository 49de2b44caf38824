/** Handlers of the service calls for signing in and out, and for changes to the user's own account. */
import type { Database } from './database'
import type { StudentHandlers, TeacherHandlers } from './handlerTypes'
import type { Account, Role, Session } from './schema'
import { Buffer } from 'node:buffer'
import { createHash, randomBytes, scryptSync, timingSafeEqual } from 'node:crypto'
import { contactDetails } from './institution'
import { validateAvatarAddress } from './pictures'
import { addDays, formatTimestamp, getDateOfTimestamp } from './timestamps'
import { rejectRequest, validateOption, validateText, validateWholeNumber } from './validation'

/** Maximum number of devices that are signed in to one account. If there are more, the oldest sign-in ends. */
const maxSessions = 10

const hashWithSalt = (password: string, salt: string) => scryptSync(password, salt, 32, { N: 1024 })

export function hashPassword(password: string): string {
  const salt = randomBytes(12).toString('base64url')
  return `${salt}.${hashWithSalt(password, salt).toString('base64url')}`
}

/** Returns the time until which a new account is valid: ten years from today. */
export const createExpiryTime = (): string => `${getDateOfTimestamp(addDays(formatTimestamp(), 3650))} 23:59:59`

/**
 * Number of wrong passwords in a row, and the time (`performance.now()`) until which further attempts are rejected. The
 * key contains the address of the device, so that nobody can keep a user out with wrong passwords. It also contains the
 * id and the stored password of the account, because accounts of another database can have the same ids.
 */
const failedAttempts = new Map<string, { wrong: number, until: number }>()
/** If there are more entries, the oldest one is deleted. So wrong passwords can't fill the memory. */
const maxFailedAttempts = 10_000

/**
 * Returns whether the password is right. After three wrong passwords in a row, the device must wait 1 s before the next
 * attempt. Each further wrong password doubles the wait, up to 1 min.
 */
function checkPassword({ id, password: storedPassword }: Account, password: unknown, deviceAddress: string): boolean {
  const attemptsKey = `${deviceAddress} ${id} ${storedPassword}`
  const { wrong: wrongCount, until: blockedUntil } = failedAttempts.get(attemptsKey) ?? { wrong: 0, until: 0 }
  const now = performance.now()
  if (now < blockedUntil)
    rejectRequest(`密码多次有误，请${Math.ceil((blockedUntil - now) / 1000)}秒后再试`)
  const [salt = '', hash = ''] = storedPassword.split('.')
  const isRight = typeof password === 'string' && password.length <= 200 && timingSafeEqual(hashWithSalt(password, salt), Buffer.from(hash, 'base64url'))
  if (isRight)
    failedAttempts.delete(attemptsKey)
  else
    failedAttempts.set(attemptsKey, { wrong: wrongCount + 1, until: wrongCount < 2 ? 0 : now + 1000 * Math.min(2 ** (wrongCount - 2), 60) })
  if (failedAttempts.size > maxFailedAttempts)
    failedAttempts.delete(failedAttempts.keys().next().value!)
  return isRight
}

/**
 * Only the hash of a token is stored and compared. So neither the database nor the response time reveals a valid
 * token.
 */
const hashToken = (token: string) => createHash('sha256').update(token).digest('base64url')

export function findSession(database: Database, token: string): Session | undefined {
  return database.selectFirst<Session>('SELECT * FROM sessions WHERE hash = :hash', { hash: hashToken(token) })
}

/** Records that the account is used today. Does nothing after the first use of the day. */
export function recordUseToday(database: Database, { id: account_id }: Account): void {
  database.run('INSERT OR IGNORE INTO days VALUES (:account_id, :today)', { account_id, today: getDateOfTimestamp(formatTimestamp()) })
}

function signIn(database: Database, role: Role, credentials: { account?: unknown, password?: unknown }, deviceAddress: string): string {
  const account = typeof credentials.account === 'string'
    ? database.selectFirst<Account>('SELECT * FROM accounts WHERE account = :account AND side = :role', { account: credentials.account, role })
    : undefined
  if (!account || !checkPassword(account, credentials.password, deviceAddress))
    rejectRequest('账号或密码错误')
  const token = randomBytes(24).toString('base64url')
  database.insert('sessions', { account_id: account.id, hash: hashToken(token) })
  database.run(`
    DELETE FROM sessions WHERE account_id = :id
      AND rowid NOT IN (SELECT rowid FROM sessions WHERE account_id = :id ORDER BY rowid DESC LIMIT :maxSessions)
  `, { id: account.id, maxSessions })
  recordUseToday(database, account)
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
export function createAccountHandlers(database: Database, deleteOldAvatar: (address: string) => void) {
  return {
    /** Signs out only this device. The user's other devices stay signed in. */
    logout(_, __, session) {
      database.run('DELETE FROM sessions WHERE hash = :hash', { hash: session.hash })
    },
    getUserInfo({ name, account, avatar, read_plus, read_ten, action_order, action, expire_time }) {
      return { userInfo: { name, account, avatar, read_plus, read_ten, action_order, action, expire_time }, setting: contactDetails }
    },
    updateUserInfo(user, request) {
      const [[fieldName, newValue] = [''], ...otherFields] = Object.entries(request)
      if (!isEditableField(fieldName) || otherFields.length)
        rejectRequest('请一次修改一项资料')
      const checkedValue = fieldValidators[fieldName](newValue)
      database.update('accounts', user.id, { [fieldName]: checkedValue })
      if (fieldName === 'avatar' && checkedValue !== user.avatar)
        deleteOldAvatar(user.avatar)
    },
    /** Also signs out all other devices, because somebody who knows the old password may be signed in there. */
    setPwd(user, request, session, deviceAddress) {
      if (!checkPassword(user, request.old_password, deviceAddress))
        rejectRequest('旧密码错误')
      // `validateText` removes spaces at both ends. The sign-in screens do the same, so the user can still sign in.
      const password = validateText(request.password, '请输入新密码', 100)
      if (request.password !== request.repassword)
        rejectRequest('两次输入的新密码不一致')
      database.update('accounts', user.id, { password: hashPassword(password) })
      database.run('DELETE FROM sessions WHERE account_id = :account_id AND hash <> :hash', { ...session })
    },
  } satisfies Partial<StudentHandlers & TeacherHandlers>
}

export function createStudentSignInHandlers(database: Database) {
  return {
    login: (_, request, __, deviceAddress) => ({ 'Student-Token': signIn(database, 'student', request, deviceAddress) }),
  } satisfies Partial<StudentHandlers>
}

export function createTeacherSignInHandlers(database: Database) {
  return {
    login: (_, request, __, deviceAddress) => ({ 'Teacher-Token': signIn(database, 'teacher', request, deviceAddress) }),
  } satisfies Partial<TeacherHandlers>
}
