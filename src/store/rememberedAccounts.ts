/** The accounts that were used on this device, the latest last. Account names and passwords are encrypted. */
import { accountPassphrase } from '@/config/buildSettings'
import { decrypt, encrypt } from '@/utils/crypto'

export interface RememberedAccount { value: string, password: string }

export const decryptAccount = (entry: RememberedAccount): string => decrypt(entry.value, accountPassphrase)
export const decryptPassword = (entry: RememberedAccount): string => decrypt(entry.password, accountPassphrase)

/** Compares the decrypted accounts, because encrypting the same text twice gives different results. */
export function removeAccount(accounts: RememberedAccount[], accountName: string): RememberedAccount[] {
  return accounts.filter(entry => decryptAccount(entry) !== accountName)
}

export function addAccount(accounts: RememberedAccount[], accountName: string, password: string): RememberedAccount[] {
  return [...removeAccount(accounts, accountName), { value: encrypt(accountName, accountPassphrase), password: encrypt(password, accountPassphrase) }]
}
