/**
 * Questions of the drill 打百子. The child adds all whole numbers of a range, such as 1 to 100, to a base number, or
 * subtracts all of them from it.
 */
import type { Question } from '@/config/dataConfig/generatorSettings'
import type { DbzOptions } from '@/config/drills'
import { sumDecimals, toBig } from '@/utils/decimal'
import { speechSpeed } from './basic'

export const bMenu = [
  { label: '听打', value: 'td' },
  { label: '看打', value: 'kd' },
]

export const nMenu = [
  { label: '顺百子', value: 'sbz' },
  { label: '逆百子', value: 'nbz' },
  { label: '先奇后偶', value: 'xqho' },
  { label: '先偶后奇', value: 'xohq' },
]

export const NtypeFormal = Object.fromEntries(nMenu.map(({ label, value }) => [value, { label }]))

export const plminusOption = [
  { label: '+', value: 'plus', alias: '加法' },
  { label: '-', value: 'minus', alias: '减法' },
]

const speedNames = ['slow', 'middle', 'fast', 'celerity']
export const speedList = speechSpeed.map((speed, index) => ({ label: String(speed), value: speedNames[index]!, speed }))

const isOdd = (number: number) => number % 2 !== 0
const isEven = (number: number) => !isOdd(number)

const sortFunctions: Record<DbzOptions['nType'], (numbers: number[]) => number[]> = {
  sbz: numbers => numbers,
  nbz: numbers => [...numbers].reverse(),
  xqho: numbers => [...numbers.filter(isOdd), ...numbers.filter(isEven)],
  xohq: numbers => [...numbers.filter(isEven), ...numbers.filter(isOdd)],
}

/** Returns a question without operands if the range is empty and there is no base number. */
export function genDbzQa({ plminus, nType, ...settingsByOperation }: Pick<DbzOptions, 'plminus' | 'nType'> & Partial<DbzOptions>): Question {
  const settings = settingsByOperation[plminus]
  if (!settings)
    return { q: [], a: '' }
  const numbers = Array.from({ length: Math.max(0, settings.end - settings.start + 1) }, (_, index) => settings.start + index)
  return createAddOrSubtractQuestion(plminus, settings.basics, sortFunctions[nType]?.(numbers) ?? [])
}

/**
 * Creates a question that adds all numbers to a start number, or subtracts all of them from it. Every number has a
 * sign, such as "+3". The start number has no sign, and is left out if it is 0.
 */
export function createAddOrSubtractQuestion(operation: DbzOptions['plminus'], startNumber = 0, numbers: number[]): Question {
  const sign = operation === 'plus' ? '+' : '-'
  const total = sumDecimals(numbers)
  return {
    q: [...(startNumber > 0 ? [`${startNumber}`] : []), ...numbers.map(number => `${sign}${number}`)],
    a: (operation === 'plus' ? toBig(startNumber).plus(total) : toBig(startNumber).minus(total)).toString(),
  }
}
