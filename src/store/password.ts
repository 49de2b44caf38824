/**
 * Changes a password. If the reply of the service is lost, nobody knows which password is valid. Then the new password
 * is checked immediately. If this fails too, it is checked before the next change.
 */
import type { PasswordChange } from '@/config/service'
import { ServiceError } from '@/utils/request'

export type PasswordFields = Record<'oldPwd' | 'newPwd' | 'confirmPwd', string>

/**
 * Sends a password change. If `isCheck` is true and the service answers "no", no error message is shown, but the
 * promise still rejects.
 */
type SendChange = (change: PasswordChange, isCheck?: boolean) => Promise<unknown>

/** A new password that may or may not be valid, because the reply of the service was lost. */
let unconfirmedChange: { account: string, password: string } | undefined

/** Checks a password by changing it to the same password. */
async function isPasswordValid(sendChange: SendChange, password: string): Promise<boolean> {
  try {
    await sendChange({ old_password: password, password, repassword: password }, true)
    return true
  }
  catch (error) {
    if (error instanceof ServiceError && error.isRejected)
      return false
    throw error
  }
}

/** Returns the unconfirmed password if the service has accepted it. */
async function checkUnconfirmedChange(sendChange: SendChange, currentAccount: string): Promise<string | undefined> {
  if (!unconfirmedChange)
    return
  const { account, password } = unconfirmedChange
  const isAccepted = account === currentAccount && await isPasswordValid(sendChange, password)
  unconfirmedChange = undefined
  return isAccepted ? password : undefined
}

/**
 * Changes the password, or throws an error. Calls `onAccepted` with each password that the service has accepted. This
 * can be the new password of an earlier change whose reply was lost.
 */
export async function changePassword(sendChange: SendChange, account: string, { oldPwd, newPwd, confirmPwd }: PasswordFields, onAccepted: (password: string) => void): Promise<void> {
  const earlierPassword = await checkUnconfirmedChange(sendChange, account)
  if (earlierPassword !== undefined)
    onAccepted(earlierPassword)
  if (earlierPassword === newPwd)
    return
  if (earlierPassword !== undefined)
    throw new Error('上次的新密码已经生效，请把它作为旧密码填写')

  try {
    await sendChange({ old_password: oldPwd, password: newPwd, repassword: confirmPwd })
  }
  catch (error) {
    if (!(error instanceof ServiceError && error.mayHaveSucceeded))
      throw error
    unconfirmedChange = { account, password: newPwd }
    if (await checkUnconfirmedChange(sendChange, account) === undefined)
      throw error
    void error.closeMessage()
  }
  onAccepted(newPwd)
}
