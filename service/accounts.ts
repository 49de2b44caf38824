/** Signing in and out, and what users change about themselves. */
import type { StudentHandlers, TeacherHandlers } from './handlers'
import type { Account, Session, Side, State } from './state'
import { Buffer } from 'node:buffer'
import { createHash, randomBytes, scryptSync, timingSafeEqual } from 'node:crypto'
import { count, oneOf, refuse, text } from './check'
import { dayOf, stamp } from './dates'
import { contact } from './institution'
import { pictureAddress } from './pictures'

/** Devices that one account may be signed in on; the oldest sign-in gives way. */
const devices = 10

const digest = (password: string, salt: string) => scryptSync(password, salt, 32, { N: 1024 })

export function hashPassword(password: string) {
  const salt = randomBytes(12).toString('base64url')
  return `${salt}.${digest(password, salt).toString('base64url')}`
}

/** Wrong passwords in a row, and the moment before which no other is looked at. */
const mistakes = new WeakMap<Account, { wrong: number, until: number }>()

/** Anybody may mistype twice. Then each try has to wait longer than the one before, up to a minute. */
function isPassword(account: Account, password: unknown) {
  const { wrong, until } = mistakes.get(account) ?? { wrong: 0, until: 0 }
  const now = performance.now()
  if (now < until)
    refuse(`密码多次有误，请${Math.ceil((until - now) / 1000)}秒后再试`)
  const [salt = '', hash = ''] = account.password.split('.')
  const isRight = typeof password === 'string' && password.length <= 200 && timingSafeEqual(digest(password, salt), Buffer.from(hash, 'base64url'))
  if (isRight)
    mistakes.delete(account)
  else
    mistakes.set(account, { wrong: wrong + 1, until: wrong < 2 ? 0 : now + 1000 * Math.min(2 ** (wrong - 2), 60) })
  return isRight
}

/** Only the hash of a token is kept and looked up, so neither the file nor the time of an answer tells one. */
const hashToken = (token: string) => createHash('sha256').update(token).digest('base64url')

export function sessionOf(state: State, token: string): Session | undefined {
  const hash = hashToken(token)
  return state.sessions.find(session => session.hash === hash)
}

const sessionsOf = (state: State, account: Account) => state.sessions.filter(session => session.account_id === account.id)

/** Notes that the account is in use today; true when that is news. */
export function visit(state: State, account: Account) {
  const today = dayOf(stamp())
  if (account.days.at(-1) === today)
    return false
  state.change('accounts', account, { days: [...account.days, today] })
  return true
}

function signIn(state: State, side: Side, sent: { account?: unknown, password?: unknown }) {
  const account = state.accounts.find(account => account.side === side && account.account === sent.account)
  if (!account || !isPassword(account, sent.password))
    refuse('账号或密码错误')
  const token = randomBytes(24).toString('base64url')
  state.add('sessions', { account_id: account.id, hash: hashToken(token) })
  sessionsOf(state, account).slice(0, -devices).forEach(session => state.remove('sessions', session))
  visit(state, account)
  return token
}

/** What each field of the user's own record may become. */
const fields = {
  name: (value: unknown) => text(value, '请输入姓名，最多20个字', 20),
  avatar: pictureAddress,
  read_plus: (value: unknown) => oneOf(value, [0, 1]),
  read_ten: (value: unknown) => oneOf(value, [0, 1]),
  action_order: (value: unknown) => count(value) || refuse('口诀顺序有误，请重新选择'),
  action: (value: unknown) => text(value, '口诀顺序有误，请重新选择'),
}
const isField = (name: string): name is keyof typeof fields => Object.hasOwn(fields, name)

/** The calls that both sides have in the same form. `discard` hears of a picture that was replaced. */
export function ownAccount(state: State, discard: (picture: string) => Promise<void>) {
  return {
    /** On this device; the others stay signed in. */
    logout(_, __, session) {
      state.remove('sessions', session)
    },
    getUserInfo({ name, account, avatar, read_plus, read_ten, action_order, action, expire_time }) {
      return { userInfo: { name, account, avatar, read_plus, read_ten, action_order, action, expire_time }, setting: contact }
    },
    async updateUserInfo(who, sent) {
      const [[name, value] = [''], ...more] = Object.entries(sent)
      if (!isField(name) || more.length)
        refuse('请一次修改一项资料')
      const { avatar } = who
      state.change('accounts', who, { [name]: fields[name](value) })
      if (who.avatar !== avatar)
        await discard(avatar)
    },
    /** Whoever knew the old one is signed out everywhere else. */
    setPwd(who, sent, session) {
      if (!isPassword(who, sent.old_password))
        refuse('原密码错误')
      // The sign-in screens leave out blanks around a password too.
      const password = text(sent.password, '请输入新密码', 100)
      if (sent.password !== sent.repassword)
        refuse('两次输入的新密码不一致')
      state.change('accounts', who, { password: hashPassword(password) })
      sessionsOf(state, who).filter(one => one !== session).forEach(one => state.remove('sessions', one))
    },
  } satisfies Partial<StudentHandlers & TeacherHandlers>
}

export function studentSignIn(state: State) {
  return {
    login: (_, sent) => ({ 'Student-Token': signIn(state, 'student', sent) }),
  } satisfies Partial<StudentHandlers>
}

export function teacherSignIn(state: State) {
  return {
    login: (_, sent) => ({ 'Teacher-Token': signIn(state, 'teacher', sent) }),
  } satisfies Partial<TeacherHandlers>
}
