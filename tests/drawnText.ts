/** Reads the texts of pictures that the application draws on a canvas, for example certificates. */
import type { Page } from '@playwright/test'

/** Records the texts that are drawn on a canvas. The returned function reads them, each in a line after its font. */
export async function recordDrawnText(page: Page): Promise<() => Promise<string>> {
  await page.addInitScript(() => {
    const { fillText } = CanvasRenderingContext2D.prototype
    CanvasRenderingContext2D.prototype.fillText = function (text, ...place) {
      document.body.dataset.written = `${document.body.dataset.written ?? ''}${this.font}: ${text}\n`
      fillText.call(this, text, ...place)
    }
  })
  return async () => await page.locator('body').getAttribute('data-written') ?? ''
}
