import { CanvasTextMetrics, Text } from 'pixi.js'
import { followLetters } from '@/utils/canvas'

/** The hand of the pages. */
export const pageFont = () => getComputedStyle(document.body).fontFamily

/** A text in the hand of the pages. Where its letters come later, it is written again with them. */
export class Writing extends Text {
  override get text() {
    return super.text
  }

  override set text(text: string) {
    if (text === super.text)
      return
    super.text = text
    void followLetters(text, `700 16px ${pageFont()}`, () => {
      if (this.destroyed)
        return
      // It remembers how high letters are that weren't there.
      CanvasTextMetrics.clearMetrics()
      this.style.update()
    })
  }
}
