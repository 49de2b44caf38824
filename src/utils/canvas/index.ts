/** Loads pictures and fonts for a canvas, and draws texts that fit into their space. */

import { Lifetime } from '../lifetime'
import { replaceCachedFile } from '../retry'

export const displayFont = 'BeadwiseDisplay'

export async function loadImg(url: string): Promise<HTMLImageElement> {
  const image = new Image()
  image.onerror = () => replaceCachedFile(url)
  // Otherwise the browser doesn't allow the export of a canvas that contains this picture.
  image.crossOrigin = 'anonymous'
  image.src = url
  await image.decode()
  return image
}

/** Resolves when the page has the application's fonts. Their files aren't loaded yet. */
const waitForFontRules = () => import('@/style/fonts').then(({ fontsAdded }) => fontsAdded)

/** Timeout in ms. After this time, the picture is drawn with the system's font. */
const fontTimeout = 4000

/** Loads the font characters that a text needs. Resolves after a timeout even if they haven't loaded. */
export async function loadFontForText(text: string, fontFamily = displayFont): Promise<void> {
  const loading = waitForFontRules().then(() => document.fonts.load(`16px ${fontFamily}`, text))
  await Promise.race([loading.catch(() => {}), new Lifetime().wait(fontTimeout)])
}

/**
 * Calls `redraw` whenever missing font characters of a text have loaded, but at most once per animation frame. A canvas
 * needs this, because the browser doesn't update text that is already drawn. Call this function before drawing the
 * text, or immediately afterwards.
 */
export async function redrawWhenFontLoads(text: string, font: string, redraw: () => void): Promise<void> {
  const characters = [...new Set(text)]
  const isMissing = (character: string) => !document.fonts.check(font, character)
  // Checked now, because characters may load during the import.
  const missingAtStart = characters.filter(isMissing)
  try {
    await waitForFontRules()
  }
  catch {
    return
  }
  // Checked again, because no character counts as missing before the import has added the fonts to the page.
  const missingCharacters = characters.filter(character => missingAtStart.includes(character) || isMissing(character))
  let isRedrawScheduled = false
  const scheduleRedraw = () => {
    if (isRedrawScheduled)
      return
    isRedrawScheduled = true
    requestAnimationFrame(() => {
      isRedrawScheduled = false
      redraw()
    })
  }
  // Characters are loaded separately, so that one that never arrives doesn't delay the others.
  missingCharacters.forEach(character => document.fonts.load(font, character).then(scheduleRedraw, () => {}))
}

/** Returns a value for the `font` property of a canvas context, such as "bold 16px BeadwiseDisplay, sans-serif". */
export function toCanvasFont(fontSize: number, fontFamily = displayFont): string {
  // The display font lacks some characters of names, such as 玥. The system's font replaces them, and must be bold, too.
  const weight = fontFamily === displayFont ? 'bold' : 'normal'
  return `${weight} ${fontSize}px ${fontFamily}, sans-serif`
}

function measureWidth(context: CanvasRenderingContext2D, { text, fontSize }: Omit<TextRun, 'colour'>): number {
  context.font = toCanvasFont(fontSize)
  return context.measureText(text).width
}

/** Returns the font size at which a text is at most `maxWidth` wide, but not more than `maxFontSize`. */
export function calcFontSize(context: CanvasRenderingContext2D, text: string, maxFontSize: number, maxWidth: number): number {
  return maxFontSize * Math.min(1, maxWidth / measureWidth(context, { text, fontSize: maxFontSize }))
}

/** A part of a text line that has its own style. */
export interface TextRun {
  text: string
  fontSize: number
  colour: string
  spaceBefore?: number
  /** How far this part is raised above the baseline of the line. */
  raisedBy?: number
  underlined?: boolean
}

/** Position of a text line. */
export interface TextPosition {
  x: number
  /** Baseline of the text. */
  y: number
  /** A longer text is drawn with a smaller font. */
  maxWidth: number
  /** Centres a shorter text between `x` and `x` + this width. Without this value, the text is aligned left. */
  centringWidth?: number
}

/** Draws the parts of a text as one line. */
export function drawTextLine(context: CanvasRenderingContext2D, runs: TextRun[], position: TextPosition): void {
  const fullWidth = runs.reduce((sum, run) => sum + (run.spaceBefore ?? 0) + measureWidth(context, run), 0)
  const scale = Math.min(1, position.maxWidth / fullWidth)
  let x = position.x + Math.max(0, ((position.centringWidth ?? 0) - fullWidth * scale) / 2)
  for (const { text, fontSize, colour, spaceBefore = 0, raisedBy = 0, underlined } of runs) {
    x += spaceBefore * scale
    const width = measureWidth(context, { text, fontSize: fontSize * scale })
    context.fillStyle = colour
    context.fillText(text, x, position.y - raisedBy)
    if (underlined)
      context.fillRect(x, position.y + 8, width, 4)
    x += width
  }
}

/** Converts the canvas to greyscale: red, green and blue of each pixel become their average. */
export function convertToGreyscale(context: CanvasRenderingContext2D): void {
  const image = context.getImageData(0, 0, context.canvas.width, context.canvas.height)
  const { data } = image
  for (let index = 0; index < data.length; index += 4)
    data.fill(Math.round((data[index]! + data[index + 1]! + data[index + 2]!) / 3), index, index + 3)
  context.putImageData(image, 0, 0)
}

/** Creates a canvas that isn't added to the page, and returns its context. */
export function createCanvasContext(width: number, height: number): CanvasRenderingContext2D {
  return Object.assign(document.createElement('canvas'), { width, height }).getContext('2d')!
}

/** Returns the canvas as a JPEG data URL, the format that the phone's share function needs. */
export const toJpegDataUrl = (context: CanvasRenderingContext2D): string => context.canvas.toDataURL('image/jpeg', 1)

/**
 * Clears a canvas and adapts its resolution to the screen, so that the drawing is sharp. Returns a context in which the
 * canvas is `drawingWidth` units wide. A hidden canvas gets the size 0, so it must be drawn again when it is visible.
 */
export function adaptCanvasToScreen(canvas: HTMLCanvasElement, drawingWidth = canvas.clientWidth): CanvasRenderingContext2D {
  canvas.width = Math.round(canvas.clientWidth * devicePixelRatio)
  canvas.height = Math.round(canvas.clientHeight * devicePixelRatio)
  const context = canvas.getContext('2d')!
  context.scale(canvas.width / drawingWidth, canvas.width / drawingWidth)
  return context
}
