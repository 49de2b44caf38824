/** The one rule of how large a question stands in the room that it has, and when it breaks. */

export interface Size { width: number, height: number }

/** Parts follow one another in lines, or one below the other in columns. */
export type Flow = 'lines' | 'columns'

/** The least length of so many lines that hold all parts, each as a whole and in its order. */
function shortest(parts: readonly number[], lines: number) {
  let length = Math.max(parts.reduce((sum, part) => sum + part, 0) / lines, ...parts)
  for (;;) {
    let used = 0
    let needed = 1
    let next = Infinity
    for (const part of parts) {
      if (used + part > length) {
        next = Math.min(next, used + part)
        needed++
        used = 0
      }
      used += part
    }
    if (needed <= lines)
      return length
    length = next
  }
}

/**
 * A question shrinks to fit its room. Before its digits get too small to be read, at the scale `readable`, it goes on
 * in a second line or column, then in a third. What finds no such size anyhow stands as large as it can.
 */
export function fit(parts: readonly Size[], room: Size, flow: Flow, readable: number) {
  const [along, across] = flow === 'lines' ? ['width', 'height'] as const : ['height', 'width'] as const
  const lengths = parts.map(part => part[along])
  const breadth = Math.max(...parts.map(part => part[across]))
  // Lines of two numbers each aren't torn into single ones for a size that hardly differs. Columns stay full.
  const gain = flow === 'lines' ? 1.08 : 1
  let best = { scale: 0, count: 1, length: 0 }
  for (let count = 1; count <= parts.length && best.scale < readable; count++) {
    const length = shortest(lengths, count)
    const scale = Math.min(1, room[along] / length, room[across] / breadth / count)
    if (scale > best.scale * gain)
      best = { scale, count, length }
  }
  return best
}
