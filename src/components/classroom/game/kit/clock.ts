/** Whole seconds as "mm:ss", which begins again after an hour. */
export const clock = (seconds: number) => [seconds / 60, seconds].map(part => String(Math.floor(part % 60)).padStart(2, '0')).join(':')
