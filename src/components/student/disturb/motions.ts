/** Where a number comes up in its area, and how it moves there. */
import { draw, pick } from '@/utils/random'
import { randomNumBoth } from '@/utils/randomNumbers'

/** Moves a box that stands in the area's upper left corner, for so many seconds. */
export type Motion = (box: HTMLElement, area: HTMLElement, seconds: number) => void

const at = (left: number, top: number) => `${left}px ${top}px`

/** A uniform real number; `randomNumBoth` goes in whole steps. */
const between = (low: number, high: number) => low + draw() * (Math.max(low, high) - low)

/** Brightens while it drifts from one place to another, and rests there until it goes. */
function drift(box: HTMLElement, seconds: number, from: string, to: string) {
  box.animate([{ translate: from, opacity: 0.2 }, { translate: to, opacity: 1 }], { duration: seconds * 1000, fill: 'forwards' })
}

export const motions: Record<'number' | 'insideRadiation' | 'exteriorRadiation', Motion> = {
  number(box, area) {
    box.style.translate = at(
      randomNumBoth(0, area.clientWidth - box.offsetWidth),
      randomNumBoth(0, area.clientHeight - box.offsetHeight),
    )
  },
  /** From the centre outwards. */
  insideRadiation(box, area, seconds) {
    const left = (area.clientWidth - box.offsetWidth) / 2
    const top = (area.clientHeight - box.offsetHeight) / 2
    const angle = draw() * 2 * Math.PI
    const reach = (room: number) => randomNumBoth(room * 0.3, room * 0.98)
    drift(box, seconds, at(left, top), at(left + reach(left) * Math.cos(angle), top + reach(top) * Math.sin(angle)))
  },
  /** From an edge inwards. */
  exteriorRadiation(box, area, seconds) {
    const [width, height] = [area.clientWidth, area.clientHeight]
    const edges = { left: [0.05 * width, 1.05 * width - box.offsetWidth], top: [0.15 * height, 1.15 * height - box.offsetHeight] } as const
    const isSide = draw() < 0.5
    const start = at(
      isSide ? pick(edges.left) : randomNumBoth(...edges.left),
      isSide ? randomNumBoth(...edges.top) : pick(edges.top),
    )
    drift(box, seconds, start, at(between(0.05 * width, width - box.offsetWidth), between(0.2 * height, height - box.offsetHeight)))
  },
}
