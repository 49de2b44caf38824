/** The accounts that signed in on this device. Account and password lie there enciphered, the latest last. */
import { accountKey } from '@/config/build'
import { decrypt, encrypt } from '@/utils/crypto'

export interface RememberedAccount { value: string, password: string }

export const accountOf = (entry: RememberedAccount) => decrypt(entry.value, accountKey)
export const passwordOf = (entry: RememberedAccount) => decrypt(entry.password, accountKey)

/** Every cipher text is different, so entries are told apart by what they say. */
export function forget(list: RememberedAccount[], account: string): RememberedAccount[] {
  return list.filter(entry => accountOf(entry) !== account)
}

export function remember(list: RememberedAccount[], account: string, password: string): RememberedAccount[] {
  return [...forget(list, account), { value: encrypt(account, accountKey), password: encrypt(password, accountKey) }]
}
