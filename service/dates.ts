/**
 * Every date of the service is a text like "2024-05-03 18:00:00", in the schools' own time (UTC+8).
 * Such texts compare as the moments do.
 */
const hour = 3_600_000
const day = 24 * hour

export const stamp = (time = Date.now()) => new Date(time + 8 * hour).toISOString().slice(0, 19).replace('T', ' ')

export const timeOf = (text: string) => Date.parse(`${text.replace(' ', 'T')}+08:00`)

export const dayOf = (text: string) => text.slice(0, 10)

/** The same clock time some days later. */
export const later = (text: string, days: number) => stamp(timeOf(text) + days * day)

/** Calendar days from one moment to another. */
export const daysBetween = (from: string, to: string) => (timeOf(`${dayOf(to)} 00:00:00`) - timeOf(`${dayOf(from)} 00:00:00`)) / day
