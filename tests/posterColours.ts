/** Reads the colours of the share poster of a homework. */
import type { Locator, Page } from '@playwright/test'

export const getPoster = (page: Page): Locator => page.getByAltText('分享海报')

/** Returns the colours at some points of the poster. They are rounded, because JPEG changes colours slightly. */
export function getPosterColours(page: Page, points: [x: number, y: number][]): Promise<string[]> {
  return getPoster(page).evaluate((image: HTMLImageElement, points) => {
    const context = Object.assign(document.createElement('canvas'), { width: image.naturalWidth, height: image.naturalHeight }).getContext('2d')!
    context.drawImage(image, 0, 0)
    return points.map(([x, y]) => [...context.getImageData(x, y, 1, 1).data.slice(0, 3)].map(value => Math.round(value / 64)).join())
  }, points)
}

export const [white, black, yellow] = ['4,4,4', '0,0,0', '4,3,0']
