/** The accounts that were used on this device, the latest last. Account names and passwords are encrypted. */
import { accountKey } from '@/config/build'
import { decrypt, encrypt } from '@/utils/crypto'

export interface RememberedAccount { value: string, password: string }

export const accountOf = (entry: RememberedAccount): string => decrypt(entry.value, accountKey)
export const passwordOf = (entry: RememberedAccount): string => decrypt(entry.password, accountKey)

/** Compares the decrypted accounts, because encrypting the same text twice gives different results. */
export function forget(list: RememberedAccount[], account: string): RememberedAccount[] {
  return list.filter(entry => accountOf(entry) !== account)
}

export function remember(list: RememberedAccount[], account: string, password: string): RememberedAccount[] {
  return [...forget(list, account), { value: encrypt(account, accountKey), password: encrypt(password, accountKey) }]
}
