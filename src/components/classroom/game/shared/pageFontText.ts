import { CanvasTextMetrics, Text } from 'pixi.js'
import { redrawWhenFontLoads } from '@/utils/canvas'

/** Returns the font family of the page, so that texts on the canvas look the same as texts on the page. */
export const getPageFontFamily = (): string => getComputedStyle(document.body).fontFamily

/** A canvas text in the font of the page. The text is drawn again when missing font characters have loaded. */
export class PageFontText extends Text {
  override get text() {
    return super.text
  }

  override set text(text: string) {
    if (text === super.text)
      return
    super.text = text
    void redrawWhenFontLoads(text, `700 16px ${getPageFontFamily()}`, () => {
      if (this.destroyed)
        return
      // PixiJS has cached the letter height of the fallback font, which can differ.
      CanvasTextMetrics.clearMetrics()
      this.style.update()
    })
  }
}
