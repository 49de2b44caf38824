/**
 * Functions for timestamps such as "2024-05-03 18:00:00", always in the time zone of the schools (UTC+8). An earlier
 * timestamp is also the smaller text, so timestamps can be compared with `<` and `>`.
 */
const hourInMs = 3_600_000
const dayInMs = 24 * hourInMs

export const formatTimestamp = (timeInMs = Date.now()): string => new Date(timeInMs + 8 * hourInMs).toISOString().slice(0, 19).replace('T', ' ')

/** Returns the time in milliseconds since 1970, or NaN if the timestamp is invalid. */
export const parseTimestamp = (timestamp: string): number => Date.parse(`${timestamp.replace(' ', 'T')}+08:00`)

/** Returns the date without the time, such as "2024-05-03". */
export const getDateOfTimestamp = (timestamp: string): string => timestamp.slice(0, 10)

/** Returns the timestamp some days later. `days` can be negative or a fraction. */
export const addDays = (timestamp: string, days: number): string => formatTimestamp(parseTimestamp(timestamp) + days * dayInMs)

/** Returns the number of calendar days from one timestamp to another. The time of day is ignored. */
export const countDaysBetween = (from: string, to: string): number => (parseTimestamp(`${getDateOfTimestamp(to)} 00:00:00`) - parseTimestamp(`${getDateOfTimestamp(from)} 00:00:00`)) / dayInMs
