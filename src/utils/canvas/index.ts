/** What all pictures drawn on a canvas need: other pictures, the display font, and texts that keep to their place. */

import { Lifetime } from '../lifetime'

export const displayFont = 'BeadwiseDisplay'

/** Loads a picture in a way that lets a canvas that draws it be exported. */
export async function loadImg(address: string): Promise<HTMLImageElement> {
  const image = new Image()
  image.crossOrigin = 'anonymous'
  image.src = address
  await image.decode()
  return image
}

/** For so many milliseconds a picture waits for letters. Without them it is drawn in the system's font. */
const patience = 4000

/** For a picture that is drawn once: its font must be there before. */
export async function fontFor(text: string, family = displayFont) {
  const loaded = import('@/style/fonts').then(() => document.fonts.load(`16px ${family}`, text))
  await Promise.race([loaded.catch(() => {}), new Lifetime().wait(patience)])
}

/** For a text on a canvas of the page, which doesn't change by itself: calls `write` whenever letters have come that were missing. */
export async function followLetters(text: string, font: string, write: () => void) {
  if (!await import('@/style/fonts').catch(() => false))
    return
  const missing = [...new Set(text)].filter(letter => !document.fonts.check(font, letter))
  // Each by itself, since another one may never come.
  missing.forEach(letter => document.fonts.load(font, letter).then(write, () => {}))
}

export const fontOf = (px: number, family = displayFont) => `${px}px ${family}, sans-serif`

function widthOf(context: CanvasRenderingContext2D, { text, px }: Pick<Run, 'text' | 'px'>) {
  context.font = fontOf(px)
  return context.measureText(text).width
}

/** The size in which a text is no wider than `width`, at most `px`. */
export function calcFontSize(context: CanvasRenderingContext2D, text: string, px: number, width: number) {
  return px * Math.min(1, width / widthOf(context, { text, px }))
}

export interface Run {
  text: string
  px: number
  colour: string
  /** Away from the run before it. */
  gap?: number
  /** Above the baseline of its neighbours. */
  lift?: number
  underlined?: boolean
}

export interface Place {
  x: number
  y: number
  /** What is longer shrinks to this. */
  width: number
  /** The field from `x` on in whose middle a shorter text stands. */
  centre?: number
}

/** Writes runs of different looks as one line. */
export function write(context: CanvasRenderingContext2D, runs: Run[], place: Place) {
  const natural = runs.reduce((sum, run) => sum + (run.gap ?? 0) + widthOf(context, run), 0)
  const zoom = Math.min(1, place.width / natural)
  let x = place.x + Math.max(0, ((place.centre ?? 0) - natural * zoom) / 2)
  for (const { text, px, colour, gap = 0, lift = 0, underlined } of runs) {
    x += gap * zoom
    const advance = widthOf(context, { text, px: px * zoom })
    context.fillStyle = colour
    context.fillText(text, x, place.y - lift)
    if (underlined)
      context.fillRect(x, place.y + 8, advance, 4)
    x += advance
  }
}

/** Takes the colours away: every point gets the mean of its red, green and blue. */
export function turnGrey(context: CanvasRenderingContext2D) {
  const picture = context.getImageData(0, 0, context.canvas.width, context.canvas.height)
  const { data } = picture
  for (let at = 0; at < data.length; at += 4)
    data.fill(Math.round((data[at]! + data[at + 1]! + data[at + 2]!) / 3), at, at + 3)
  context.putImageData(picture, 0, 0)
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
