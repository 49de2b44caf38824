/** Calculations for steppers: inputs with a minus and a plus button, for a number or for one of several options. */
export interface StepperOptions {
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
export type StepDirection = 1 | -1

/** Returns the number of digits after the decimal point. */
export const countDecimals = (value: number | string): number => String(value).split('.')[1]?.length ?? 0

const roundToDecimals = (value: number, decimalCount?: number) => decimalCount === undefined ? value : Math.round(value * 10 ** decimalCount) / 10 ** decimalCount

/** Limits a value to the range from `min` to `max`. If `min` is larger than `max`, returns `min`. */
export const clampToRange = (value: number, { min, max }: Pick<StepperOptions, 'min' | 'max'>): number => Math.max(min, Math.min(max, value))

/** Adds or subtracts one step. Calculates with whole numbers, because in floating point 0.3 - 0.1 isn't 0.2. */
export function addStep(value: number, direction: StepDirection, { step, precision }: StepperOptions): number {
  const scale = 10 ** Math.max(countDecimals(value), countDecimals(step))
  return roundToDecimals(Math.round(scale * value + direction * scale * Number(step)) / scale, precision)
}

export function canStep(value: number, direction: StepDirection, options: StepperOptions): boolean {
  const nextValue = addStep(value, direction, options)
  return direction > 0 ? nextValue <= options.max : nextValue >= options.min
}

/**
 * Rounds to the closest multiple of the step, counted from 0 and not from `min`, and limits the result to `min` and
 * `max`. If `stepStrictly` is false, values between two steps stay.
 */
export function toNearestAllowedValue(value: number, { step, precision, stepStrictly = true, ...range }: StepperOptions): number {
  const scale = 10 ** countDecimals(step)
  const stepCount = Math.round(value / Number(step))
  return clampToRange(roundToDecimals(stepStrictly ? stepCount * Math.round(scale * Number(step)) / scale : value, precision), range)
}

/**
 * Returns the option before or after the selected option. The first option follows the last. An unknown value leads to
 * the first or the last option.
 */
export function getAdjacentOption<Option extends { value: unknown }>(options: readonly Option[], selectedValue: unknown, direction: StepDirection): Option | undefined {
  const selectedIndex = options.findIndex(option => option.value === selectedValue)
  return direction > 0 ? options[selectedIndex + 1] ?? options[0] : options.at(Math.max(selectedIndex, 0) - 1)
}
