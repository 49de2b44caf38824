/** What a stepper computes: a number that moves in steps between two bounds, or one of a few options in a ring. */
export interface Steps {
  /** May be a text: "0.1". */
  step: number | string
  min: number
  max: number
  /** So many decimals are kept; by default as many as the numbers have. */
  precision?: number
  /** Off, it also takes numbers between two steps. */
  stepStrictly?: boolean
}

export type Direction = 1 | -1

export const decimals = (value: number | string) => String(value).split('.')[1]?.length ?? 0

const rounded = (value: number, places?: number) => places === undefined ? value : Math.round(value * 10 ** places) / 10 ** places

/** Where the bounds cross, the lower one holds. */
export const bounded = (value: number, { min, max }: Pick<Steps, 'min' | 'max'>) => Math.max(min, Math.min(max, value))

/** One step further, computed in whole numbers: 0.2 less 0.1 is 0.1. */
export function stepFrom(value: number, direction: Direction, { step, precision }: Steps) {
  const scale = 10 ** Math.max(decimals(value), decimals(step))
  return rounded(Math.round(scale * value + direction * scale * Number(step)) / scale, precision)
}

export function canStep(value: number, direction: Direction, steps: Steps) {
  const next = stepFrom(value, direction, steps)
  return direction > 0 ? next <= steps.max : next >= steps.min
}

/** The allowed value next to this one: a multiple of the step, counted from 0, within the bounds. */
export function settled(value: number, { step, precision, stepStrictly = true, ...bounds }: Steps) {
  const scale = 10 ** decimals(step)
  const multiple = Math.round(value / Number(step))
  return bounded(rounded(stepStrictly ? multiple * Math.round(scale * Number(step)) / scale : value, precision), bounds)
}

/** The option beside the one with this value; an unknown value stands before the first. */
export function optionBeside<Option extends { value: unknown }>(options: readonly Option[], value: unknown, direction: Direction) {
  const at = options.findIndex(option => option.value === value)
  return direction > 0 ? options[at + 1] ?? options[0] : options.at(Math.max(at, 0) - 1)
}
