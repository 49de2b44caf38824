/**
 * Changes a password. When the reply gets lost, nobody knows which one holds: that is found out at once, or else before
 * the next change.
 */
import type { PasswordChange } from '@/config/service'
import { Refusal } from '@/utils/request'

export type PasswordFields = Record<'oldPwd' | 'newPwd' | 'confirmPwd', string>

/** The second argument says that it only asks: see `request`. */
type Send = (change: PasswordChange, asks?: boolean) => Promise<unknown>

/** A new password of which the service never said whether it took it. */
let unanswered: { account: string, password: string } | undefined

/** Whoever changes a password to itself learns whether it holds. */
async function holds(send: Send, password: string) {
  try {
    await send({ old_password: password, password, repassword: password }, true)
    return true
  }
  catch (error) {
    if (error instanceof Refusal && error.refused)
      return false
    throw error
  }
}

/** Gives the unanswered password if it holds. */
async function clearUp(send: Send, account: string) {
  if (!unanswered)
    return
  const { account: whose, password } = unanswered
  const isTaken = whose === account && await holds(send, password)
  unanswered = undefined
  return isTaken ? password : undefined
}

/** Settles once the new password holds. `taken` hears every one that the service has taken, an earlier one too. */
export async function changePassword(send: Send, account: string, { oldPwd, newPwd, confirmPwd }: PasswordFields, taken: (password: string) => void) {
  const earlier = await clearUp(send, account)
  if (earlier !== undefined)
    taken(earlier)
  if (earlier === newPwd)
    return
  if (earlier !== undefined)
    throw new Error('上次的新密码已经生效，请把它作为旧密码填写')

  try {
    await send({ old_password: oldPwd, password: newPwd, repassword: confirmPwd })
  }
  catch (error) {
    if (!(error instanceof Refusal && error.lost))
      throw error
    unanswered = { account, password: newPwd }
    if (await clearUp(send, account) === undefined)
      throw error
    void error.takeBack()
  }
  taken(newPwd)
}
