import { timeFormat } from '@/utils/dates'

/** Formats a duration as "mm:ss". Hours are left out, so one hour is "00:00" again. */
export const formatMinutesAndSeconds = (seconds: number): string => timeFormat(Math.floor(seconds)).slice(3)
