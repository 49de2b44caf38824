import { timeFormat } from '@/utils/dates'

/** Whole seconds as "mm:ss", which begins again after an hour. */
export const clock = (seconds: number) => timeFormat(Math.floor(seconds)).slice(3)
