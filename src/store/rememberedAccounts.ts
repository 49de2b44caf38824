/** The accounts that were used on this device, the latest last. Account names and passwords are encrypted. */
import { accountPassphrase } from '@/config/buildSettings'
import { decrypt, encrypt } from '@/utils/crypto'

export interface RememberedAccount { value: string, password: string }

export const decryptAccount = (entry: RememberedAccount): string => decrypt(entry.value, accountPassphrase)
export const decryptPassword = (entry: RememberedAccount): string => decrypt(entry.password, accountPassphrase)

/** Compares the decrypted accounts, because encrypting the same text twice gives different results. */
export function removeAccount(list: RememberedAccount[], account: string): RememberedAccount[] {
  return list.filter(entry => decryptAccount(entry) !== account)
}

export function addAccount(list: RememberedAccount[], account: string, password: string): RememberedAccount[] {
  return [...removeAccount(list, account), { value: encrypt(account, accountPassphrase), password: encrypt(password, accountPassphrase) }]
}
