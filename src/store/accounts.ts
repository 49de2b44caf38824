/** The accounts that signed in on this device. Account and password lie there enciphered, the latest last. */
import { accountKey } from '@/config/build'
import { decrypt, encrypt } from '@/utils/crypto'

export interface RememberedAccount { value: string, password: string }

/** Every cipher text is different, so entries are told apart by what they say. */
export function forget(list: RememberedAccount[], account: string): RememberedAccount[] {
  return list.filter(entry => decrypt(entry.value, accountKey) !== account)
}

export function remember(list: RememberedAccount[], account: string, password: string): RememberedAccount[] {
  return [...forget(list, account), { value: encrypt(account, accountKey), password: encrypt(password, accountKey) }]
}

export function reveal(entry: RememberedAccount) {
  return { account: decrypt(entry.value, accountKey), password: decrypt(entry.password, accountKey) }
}
