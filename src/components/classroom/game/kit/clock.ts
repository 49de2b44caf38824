/** Whole seconds as "mm:ss". */
export const clock = (seconds: number) => [seconds / 60, seconds % 60].map(part => String(Math.floor(part)).padStart(2, '0')).join(':')
