/** What can be asked at a grading level. */

const kinds = [
  { value: 'plus', label: '加法' },
  { value: 'plmin', label: '加减' },
  { value: 'multi', label: '乘法' },
  { value: 'divis', label: '除法' },
]

/** Whether a screen asks for an exam, of whatever kind, and not for a special drill. */
export const isExam = (mode: string) => mode.endsWith('鉴定')

/** Levels count down to the hardest. */
export const levelsFrom = (easiest: number) => Array.from({ length: easiest }, (_, harder) => easiest - harder)

/** The kinds of questions at a level: products are asked for from one level on, quotients from another. A level without a number has them all. */
export function kindsAt(level: number | string, { multi = Infinity, divis = Infinity }) {
  return kinds.slice(0, Number(level) > multi ? 2 : Number(level) > divis ? 3 : 4)
}

/** Products and quotients come as a whole; without a choice there are chains too. */
export const isWhole = (chosen: readonly string[]) => chosen.length > 0 && !chosen.some(kind => kind.startsWith('pl'))

/** The most numbers of a question that a level shows as beads. */
export const strokesAt = (level: number | string) => [10, 10, 8, 8, 7, 7, 6, 5, 4, 3][Number(level) - 1] ?? Infinity
