/** Numbers as they are read aloud, and how the signed-in user wants to hear them. */
import { plain } from './decimal'
import { userSettings } from './userSettings'

const unknown = {
  read_plus: '无法获取read_plus 采用默认值',
  read_ten: '无法读取read_ten 采用默认值',
}

/** Whether the user hears a plus sign, or the one of 一十二. A user without the setting does. */
export function reads(setting: keyof typeof unknown): boolean {
  const { user } = userSettings()
  if (!user)
    console.warn(unknown[setting])
  return !!user && user[setting] !== 0
}

export const chineseDigits = (text: string) => text.replace(/\d/g, digit => '零一二三四五六七八九'[Number(digit)]!)

const units = ['', '十', '百', '千']

/** Every digit with its unit, every zero as "0". */
function withUnits(digits: string): string {
  for (const [length, mark] of [[8, '亿'], [4, '万']] as const) {
    if (digits.length > length) {
      const high = withUnits(digits.slice(0, -length))
      return high + (/[1-9]/.test(high) ? mark : '') + withUnits(digits.slice(-length))
    }
  }
  return digits.replace(/[1-9]/g, (digit, at) => digit + units[digits.length - 1 - at])
}

/** A run of zeros is read as one, after the mark of its group, and not at all at the end. */
function readZeros(text: string) {
  return text
    .replace(/[0万亿]+/g, run => run.replaceAll('0', '') + (run.includes('0') ? '0' : ''))
    .replace(/0$/, '')
}

/**
 * An unsigned decimal number as speech text, its digits left as digits: "12345" gives "1万2千3百4十5".
 * With `single` it is read digit by digit.
 */
export function convertSound(money: number | string, single = false): string {
  const text = typeof money === 'number' ? plain(money) : money.replaceAll(',', '')
  if (single)
    return chineseDigits(text.replace(/\D/g, ''))
  if (text === '0' || !text)
    return text
  if (typeof money === 'number' && money >= 1e15)
    return ''
  const [whole = '', decimals = ''] = text.split('.')
  const spoken = whole === '0' ? '零' : readZeros(withUnits(whole))
  const fraction = decimals.replace(/0+$/, '')
  return (reads('read_ten') ? spoken : spoken.replace(/^1十/, '十')) + (fraction && `点${fraction}`)
}
