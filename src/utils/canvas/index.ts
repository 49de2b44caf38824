/** What all pictures drawn on a canvas need: other pictures, the display font, and texts that keep to their place. */

export const displayFont = 'BeadwiseDisplay'

/** Loads a picture in a way that lets a canvas that draws it be exported. */
export async function loadImg(address: string): Promise<HTMLImageElement> {
  const image = new Image()
  image.crossOrigin = 'anonymous'
  image.src = address
  await image.decode()
  return image
}

/** A canvas doesn't redraw itself when a font arrives, so the pieces that `text` needs must be there before. */
export async function fontFor(text: string, family = displayFont) {
  await import('@/style/fonts')
  // Without it the text stands in the system's font.
  await document.fonts.load(`16px ${family}`, text).catch(() => {})
}

export function fontOf(px: number, family = displayFont) {
  // Bold, so that rare characters, which the display font lacks, look as heavy.
  return `${family === displayFont ? 'bold ' : ''}${px}px ${family}, sans-serif`
}

function widthOf(context: CanvasRenderingContext2D, text: string, px: number) {
  context.font = fontOf(px)
  return context.measureText(text).width
}

/** The size in which a text is no wider than `width`, at most `px`. */
export function calcFontSize(context: CanvasRenderingContext2D, text: string, px: number, width: number) {
  return px * Math.min(1, width / widthOf(context, text, px))
}

export interface Run {
  text: string
  px: number
  colour: string
  /** Above the baseline of its neighbours. */
  lift?: number
  underlined?: boolean
}

interface Place {
  x: number
  y: number
  /** What is longer shrinks to this. */
  width: number
  /** The field from `x` on in whose middle a shorter text stands. */
  centre?: number
}

/** Writes runs of different looks as one line. */
export function write(context: CanvasRenderingContext2D, runs: Run[], place: Place) {
  const natural = runs.reduce((sum, { text, px }) => sum + widthOf(context, text, px), 0)
  const zoom = Math.min(1, place.width / natural)
  let x = place.x + Math.max(0, ((place.centre ?? 0) - natural * zoom) / 2)
  for (const { text, px, colour, lift = 0, underlined } of runs) {
    const advance = widthOf(context, text, px * zoom)
    context.fillStyle = colour
    context.fillText(text, x, place.y - lift)
    if (underlined)
      context.fillRect(x, place.y + 8, advance, 4)
    x += advance
  }
}

/** An empty picture that is never shown itself. */
export function blank(width: number, height: number) {
  return Object.assign(document.createElement('canvas'), { width, height }).getContext('2d')!
}

/** The finished picture, as the phone's sharing wants it. */
export const jpegOf = (context: CanvasRenderingContext2D) => context.canvas.toDataURL('image/jpeg', 1)

/** Empties a canvas of the page and gives it as many points as the screen shows; `width` is its width in drawing units. */
export function sharpen(canvas: HTMLCanvasElement, width = canvas.clientWidth) {
  canvas.width = Math.round(canvas.clientWidth * devicePixelRatio)
  canvas.height = Math.round(canvas.clientHeight * devicePixelRatio)
  const context = canvas.getContext('2d')!
  context.scale(canvas.width / width, canvas.width / width)
  return context
}
