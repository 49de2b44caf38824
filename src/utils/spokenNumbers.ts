/** Converts numbers to the text that is spoken, following the settings of the signed-in user. */
import { toPlainNumberText } from './decimal'
import { getUserSettings } from './userSettings'

const missingUserWarnings = {
  read_plus: '无法获取read_plus 采用默认值',
  read_ten: '无法读取read_ten 采用默认值',
}

/**
 * Returns whether the user wants to hear the plus sign (`read_plus`), or 一十二 instead of 十二 for 12 (`read_ten`). True
 * if the user has no such setting, false if no user is signed in.
 */
export function isSpeechOptionOn(setting: 'read_plus' | 'read_ten'): boolean {
  const { user } = getUserSettings()
  if (!user)
    console.warn(missingUserWarnings[setting])
  return !!user && user[setting] !== 0
}

/** Replaces each digit with its Chinese character: "12" becomes "一二". */
export const toChineseDigits = (text: string): string => text.replace(/\d/g, digit => '零一二三四五六七八九'[Number(digit)]!)

const units = ['', '十', '百', '千']

/** Adds the Chinese unit after each digit except 0: "1203" becomes "1千2百03". */
function addUnits(digits: string): string {
  for (const [length, unit] of [[8, '亿'], [4, '万']] as const) {
    if (digits.length > length) {
      const high = addUnits(digits.slice(0, -length))
      return high + (/[1-9]/.test(high) ? unit : '') + addUnits(digits.slice(-length))
    }
  }
  return digits.replace(/[1-9]/g, (digit, index) => digit + units[digits.length - 1 - index])
}

/** Removes zeros that aren't spoken: "1千000万03百" becomes "1千万03百", and "1千000" becomes "1千". */
function mergeZeros(text: string): string {
  return text
    .replace(/[0万亿]+/g, zerosAndUnits => zerosAndUnits.replaceAll('0', '') + (zerosAndUnits.includes('0') ? '0' : ''))
    .replace(/0$/, '')
}

/**
 * Converts a positive number to the text that is spoken: "12345" becomes "1万2千3百4十5", or "一二三四五" with
 * `isDigitByDigit`.
 */
export function convertSound(value: number | string, isDigitByDigit = false): string {
  const text = typeof value === 'number' ? toPlainNumberText(value) : value.replaceAll(',', '')
  if (isDigitByDigit)
    return toChineseDigits(text.replace(/\D/g, ''))
  if (text === '0' || !text)
    return text
  if (typeof value === 'number' && value >= 1e15)
    return ''
  const [whole = '', decimals = ''] = text.split('.')
  const spokenWhole = whole === '0' ? '零' : mergeZeros(addUnits(whole))
  const spokenDecimals = decimals.replace(/0+$/, '')
  return (isSpeechOptionOn('read_ten') ? spokenWhole : spokenWhole.replace(/^1十/, '十')) + (spokenDecimals && `点${spokenDecimals}`)
}
