/** Milliseconds as "mm:ss.mmm"; 100 minutes and more take the room they need. */
export function raceTime(ms: number) {
  const two = (value: number) => String(Math.floor(value)).padStart(2, '0')
  return `${two(ms / 60_000)}:${two(ms / 1000 % 60)}.${String(ms % 1000).padStart(3, '0')}`
}
