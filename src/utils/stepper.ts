/** Calculations for a stepper, an input with a minus and a plus button. */
export interface Steps {
  /** Difference between two allowed numbers. Can be a text such as "0.1". */
  step: number | string
  min: number
  max: number
  /** Number of decimals to which the value is rounded. Not rounded by default. */
  precision?: number
  /** If false, numbers between two steps are also allowed. Default: true. */
  stepStrictly?: boolean
}

/** 1 for the plus button, -1 for the minus button. */
export type Direction = 1 | -1

/** Returns the number of digits after the decimal point. */
export const decimals = (value: number | string): number => String(value).split('.')[1]?.length ?? 0

const roundToDecimals = (value: number, decimalCount?: number) => decimalCount === undefined ? value : Math.round(value * 10 ** decimalCount) / 10 ** decimalCount

/** Limits a value to the range from `min` to `max`. If `min` is larger than `max`, returns `min`. */
export const bounded = (value: number, { min, max }: Pick<Steps, 'min' | 'max'>): number => Math.max(min, Math.min(max, value))

/** Adds or subtracts one step. Calculates with whole numbers, because in floating point 0.3 - 0.1 isn't 0.2. */
export function stepFrom(value: number, direction: Direction, { step, precision }: Steps): number {
  const scale = 10 ** Math.max(decimals(value), decimals(step))
  return roundToDecimals(Math.round(scale * value + direction * scale * Number(step)) / scale, precision)
}

export function canStep(value: number, direction: Direction, steps: Steps): boolean {
  const nextValue = stepFrom(value, direction, steps)
  return direction > 0 ? nextValue <= steps.max : nextValue >= steps.min
}

/** Returns the closest allowed value: a multiple of the step, within `min` and `max`. */
export function settled(value: number, { step, precision, stepStrictly = true, ...range }: Steps): number {
  const scale = 10 ** decimals(step)
  const stepCount = Math.round(value / Number(step))
  return bounded(roundToDecimals(stepStrictly ? stepCount * Math.round(scale * Number(step)) / scale : value, precision), range)
}

/**
 * Returns the option before or after the selected option. The first option follows the last. An unknown value leads to
 * the first or the last option.
 */
export function optionBeside<Option extends { value: unknown }>(options: readonly Option[], selectedValue: unknown, direction: Direction): Option | undefined {
  const selectedIndex = options.findIndex(option => option.value === selectedValue)
  return direction > 0 ? options[selectedIndex + 1] ?? options[0] : options.at(Math.max(selectedIndex, 0) - 1)
}
