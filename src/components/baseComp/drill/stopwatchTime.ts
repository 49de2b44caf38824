/** Formats a time in ms as "mm:ss.mmm", for example "01:01.005". The minutes can have more than two digits. */
export function formatStopwatchTime(ms: number): string {
  const padToTwoDigits = (value: number) => String(Math.floor(value)).padStart(2, '0')
  return `${padToTwoDigits(ms / 60_000)}:${padToTwoDigits(ms / 1000 % 60)}.${String(ms % 1000).padStart(3, '0')}`
}
