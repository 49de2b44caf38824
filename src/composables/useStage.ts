/**
 * The canvas of every screen that draws on one. A renderer that is made and destroyed again and again leaves memory
 * behind, and a browser holds few graphics contexts. So there is one renderer, which lives as long as the page: a
 * screen borrows a stage of it and gives that back empty.
 *
 * This brings the whole renderer along, so only what is itself loaded when needed may import it.
 */
import type { Renderer, RenderGroup } from 'pixi.js'
import { autoDetectRenderer, Container, Sprite, Texture, Ticker, UPDATE_PRIORITY } from 'pixi.js'
import { Lifetime } from '@/utils/lifetime'
import { borrowPicture } from './stagePictures'
// A renderer learns what it can draw when it is made, and never again. So every kind of thing that is shown on a stage
// stands here, besides sprites, which it always knows: whoever shows one may be loaded later.
import 'pixi.js/filters'
import 'pixi.js/graphics'
import 'pixi.js/mesh'
import 'pixi.js/text'

interface StageSize {
  /** The drawing is as wide as its host. */
  width: number
  height: number
  /** Room on both sides and below for what reaches over the edges of the drawing. */
  overhang?: number
}

const stages = new Set<Stage>()
let making: Promise<Renderer> | undefined

async function makeRenderer() {
  // It would clear up in frames of its own, and a page with a renderer would never rest: see `draw`.
  Ticker.system.autoStart = false
  const renderer = await autoDetectRenderer({
    preference: 'webgl',
    backgroundAlpha: 0,
    antialias: true,
    // Every stage gives it the size that it needs; until then it takes no room.
    width: 1,
    height: 1,
    // Taps belong to the page, and what is drawn is taught above.
    skipExtensionImports: true,
  })
  // A tablet takes the graphics memory from a page in the background; a still picture isn't drawn again by itself.
  renderer.canvas.addEventListener('webglcontextrestored', () => stages.forEach(stage => stage.draw()))
  // The first drawing prepares much that all later ones use, so nobody should wait for it.
  renderer.render(new Sprite(Texture.WHITE))
  return renderer
}

function theRenderer() {
  return making ??= makeRenderer().catch((error) => {
    making = undefined
    throw error
  })
}

// Whoever loads this early finds a renderer ready.
theRenderer().catch(() => {})

/** Calls `hear` with every change of what a group shows. The renderer is told of them all, and has no event for others. */
function hearChanges(group: RenderGroup, hear: () => void) {
  for (const change of ['onChildUpdate', 'onChildViewUpdate', 'removeChild'] as const) {
    const note = group[change]
    group[change] = (child) => {
      note.call(group, child)
      hear()
    }
  }
}

/** Borrows a stage for a lifetime and shows it in `host`. */
export async function borrowStage(life: Lifetime, host: HTMLElement, size: StageSize): Promise<Stage> {
  return new Stage(await life.of(theRenderer()), life, host, size)
}

/** Draws by itself what has changed, and rests while nothing does. */
export class Stage {
  /** Destroyed with all that it holds when the stage is given back. */
  readonly root = new Container({ isRenderGroup: true })
  readonly #ticker = new Ticker()
  readonly #pictures = new Lifetime()
  readonly #renderer: Renderer
  readonly #life: Lifetime
  /** Hears what fingers do on the drawing. */
  readonly host: HTMLElement
  readonly #size: Required<StageSize>
  #sharpness = 1
  #changed = false
  #canvas!: HTMLCanvasElement

  constructor(renderer: Renderer, life: Lifetime, host: HTMLElement, { overhang = 0, ...size }: StageSize) {
    this.#renderer = renderer
    this.#life = life
    this.host = host
    this.#size = { ...size, overhang }
    this.root.x = overhang
    this.#ticker.add(() => this.#goOn(), undefined, UPDATE_PRIORITY.LOW)
    hearChanges(this.root.renderGroup, () => {
      this.#changed = true
      if (!life.ended)
        this.#ticker.start()
    })

    // One alone shows the renderer's own canvas. Where there are several, each shows a copy of what was drawn for it.
    stages.forEach(stage => stage.#canvas === renderer.canvas && stage.#show(document.createElement('canvas')))
    this.#show(stages.size ? document.createElement('canvas') : renderer.canvas)
    stages.add(this)

    const resized = new ResizeObserver(() => this.#sharpen())
    resized.observe(host)
    life.own(() => {
      resized.disconnect()
      stages.delete(this)
      this.#ticker.destroy()
      this.#canvas.remove()
      this.root.destroy({ children: true })
      this.#pictures.end()
    })
  }

  #show(canvas: HTMLCanvasElement) {
    this.#canvas?.remove()
    this.#canvas = canvas
    const { width, overhang } = this.#size
    const share = (length: number) => `${100 * length / width}%`
    Object.assign(canvas.style, { width: share(width + 2 * overhang), margin: `0 ${share(-overhang)} ${share(-overhang)}` })
    // Drawn before it is seen, since it may hold somebody else's last picture.
    this.#sharpen()
    this.host.append(canvas)
  }

  /** As many points as the screen shows, within what a cheap tablet can fill. */
  #sharpen() {
    const { width } = this.#size
    this.#sharpness = Math.min(2, (this.host.clientWidth || width) * devicePixelRatio / width)
    this.draw()
  }

  /** Draws the last changes. The first frame without any ends the frames, unless an action waits for the next one. */
  #goOn() {
    if (this.#changed)
      this.draw()
    else if (this.#ticker.count === 1)
      this.#ticker.stop()
  }

  /** Draws at once, also what hasn't changed. */
  draw() {
    if (this.#life.ended)
      return
    this.#changed = false
    const { width, height, overhang } = this.#size
    const { canvas } = this.#renderer
    this.#renderer.resize(width + 2 * overhang, height + overhang, this.#sharpness)
    this.#renderer.render(this.root)
    Ticker.system.update()
    if (this.#canvas === canvas)
      return
    Object.assign(this.#canvas, { width: canvas.width, height: canvas.height })
    this.#canvas.getContext('2d')!.drawImage(canvas, 0, 0)
  }

  /** Where on the drawing somebody points, however its host has stretched it. */
  point({ clientX, clientY }: { clientX: number, clientY: number }) {
    const { width, height, overhang } = this.#size
    const seen = this.#canvas.getBoundingClientRect()
    return {
      x: (clientX - seen.x) / seen.width * (width + 2 * overhang) - overhang,
      y: (clientY - seen.y) / seen.height * (height + overhang),
    }
  }

  /** Calls `action` before every frame with the seconds since the last one. The result ends that. */
  everyFrame(action: (seconds: number) => void) {
    const life = new Lifetime(this.#life)
    const frame = () => action(this.#ticker.deltaMS / 1000)
    this.#ticker.add(frame)
    this.#ticker.start()
    life.own(() => this.#ticker.remove(frame))
    return () => life.end()
  }

  /** Loads a picture, which is given back with the stage. */
  picture(url: string) {
    return borrowPicture(this.#pictures, url)
  }
}
