/** 打百子, the hundred numbers: a run of whole numbers, added to or taken from a base number. */
import type { Question } from '@/config/dataConfig/params'
import type { DbzOptions } from '@/config/drills'
import { big, sum } from '@/utils/decimal'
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

const paces = ['slow', 'middle', 'fast', 'celerity']
export const speedList = speechSpeed.map((speed, at) => ({ label: String(speed), value: paces[at]!, speed }))

const isOdd = (number: number) => number % 2 !== 0
const isEven = (number: number) => !isOdd(number)

const orders: Record<DbzOptions['nType'], (run: number[]) => number[]> = {
  sbz: run => run,
  nbz: run => [...run].reverse(),
  xqho: run => [...run.filter(isOdd), ...run.filter(isEven)],
  xohq: run => [...run.filter(isEven), ...run.filter(isOdd)],
}

/** The question has no operand when the run is empty and no base number comes before it. */
export function genDbzQa({ plminus, nType, ...sides }: Pick<DbzOptions, 'plminus' | 'nType'> & Partial<DbzOptions>): Question {
  const side = sides[plminus]
  if (!side)
    return { q: [], a: '' }
  const run = Array.from({ length: Math.max(0, side.end - side.start + 1) }, (_, at) => side.start + at)
  return counting(plminus, side.basics, orders[nType]?.(run) ?? [])
}

/** Every number carries the sign, the first one too when there is nothing to start from. */
export function counting(plminus: DbzOptions['plminus'], start = 0, numbers: number[]): Question {
  const sign = plminus === 'plus' ? '+' : '-'
  const total = sum(numbers)
  return {
    q: [...(start > 0 ? [`${start}`] : []), ...numbers.map(number => `${sign}${number}`)],
    a: (plminus === 'plus' ? big(start).plus(total) : big(start).minus(total)).toString(),
  }
}
