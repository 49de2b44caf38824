import type { Locator, Page } from '@playwright/test'
import { expect } from './testSite'

interface Position { x: number, y: number }

/** A finger on a touch screen. Several fingers can touch the screen at the same time. */
export interface Finger {
  touch: (target: Locator | Position) => Promise<void>
  /** Slides over the screen in small steps, like a real finger. The distances are in px. */
  slide: (distanceX: number, distanceY: number) => Promise<void>
  lift: () => Promise<void>
}

/** Waits until an element can be tapped, because the page ignores taps just after a change. Returns its centre. */
async function findTappableCentre(target: Locator): Promise<Position> {
  const { x, y, width, height } = (await target.boundingBox())!
  const centre = { x: x + width / 2, y: y + height / 2 }
  await expect.poll(() => target.evaluate((element, { x, y }) => element.contains(document.elementFromPoint(x, y)), centre)).toBe(true)
  return centre
}

/** Returns a function that creates a finger. The browser context must have the option `hasTouch`. */
export async function createFingers(page: Page): Promise<() => Finger> {
  const devtools = await page.context().newCDPSession(page)
  /** The fingers that touch the screen. */
  const touchPoints = new Map<number, Position & { id: number }>()
  let fingerCount = 0

  return () => {
    const id = fingerCount++
    const sendPosition = (type: 'touchStart' | 'touchMove', position: Position) => {
      touchPoints.set(id, { ...position, id })
      return devtools.send('Input.dispatchTouchEvent', { type, touchPoints: [...touchPoints.values()] })
    }
    return {
      async touch(target) {
        await sendPosition('touchStart', 'x' in target ? target : await findTappableCentre(target))
      },
      async slide(distanceX, distanceY) {
        const { x, y } = touchPoints.get(id)!
        for (const progress of [0.25, 0.5, 0.75, 1])
          await sendPosition('touchMove', { x: x + progress * distanceX, y: y + progress * distanceY })
      },
      async lift() {
        const liftedPoint = touchPoints.get(id)!
        touchPoints.delete(id)
        await devtools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [liftedPoint] })
      },
    }
  }
}
