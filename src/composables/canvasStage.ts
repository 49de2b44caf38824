/**
 * One PixiJS renderer for all screens that draw on a canvas. A new renderer for each screen would leak memory, and a
 * browser allows only a few graphics contexts.
 *
 * This module loads the whole of PixiJS. Import it only from lazy-loaded modules.
 */
import type { Renderer, RenderGroup } from 'pixi.js'
import { autoDetectRenderer, Container, Sprite, Texture, Ticker, UPDATE_PRIORITY } from 'pixi.js'
import { Lifetime } from '@/utils/lifetime'
import { loadSharedTexture } from './sharedTextures'
// The renderer must know all types of objects when it is created. So all types are imported here, even if the module
// that draws them is loaded later. Only sprites are built in.
import 'pixi.js/filters'
import 'pixi.js/graphics'
import 'pixi.js/mesh'
import 'pixi.js/text'

interface StageSize {
  /** In drawing units. The drawing is scaled to the width of its host element. */
  width: number
  height: number
  /** Extra space on the left, on the right and below, for parts that extend beyond the drawing. In drawing units. */
  overhang?: number
}

const stages = new Set<CanvasStage>()
let rendererPromise: Promise<Renderer> | undefined

async function createRenderer() {
  // This ticker would request animation frames all the time, even if nothing changes. `draw` updates it instead.
  Ticker.system.autoStart = false
  const renderer = await autoDetectRenderer({
    preference: 'webgl',
    backgroundAlpha: 0,
    antialias: true,
    // Each stage resizes the canvas before it draws. A larger canvas would waste memory until then.
    width: 1,
    height: 1,
    // The extensions that the stages need are imported above. PixiJS would also load others, such as its event system.
    skipExtensionImports: true,
  })
  // A tablet may delete the graphics memory of a page in the background. If the browser never restores it, the next
  // stage needs a new renderer.
  renderer.canvas.addEventListener('webglcontextlost', () => void (rendererPromise = undefined))
  renderer.canvas.addEventListener('webglcontextrestored', () => {
    rendererPromise = Promise.resolve(renderer)
    // PixiJS itself forgets only the first 16 textures that it has bound. The others would be black.
    renderer.resetState()
    // A stage without changes isn't redrawn automatically.
    stages.forEach(stage => stage.draw())
  })
  // The first drawing is slow, because it prepares the renderer. Do it now, before the user waits for a picture.
  renderer.render(new Sprite(Texture.WHITE))
  return renderer
}

function getRenderer(): Promise<Renderer> {
  return rendererPromise ??= createRenderer().catch((error) => {
    rendererPromise = undefined
    throw error
  })
}

// Create the renderer as soon as this module is loaded, so that the first stage doesn't have to wait for it.
getRenderer().catch(() => {})

/**
 * Calls `onChange` when an object in the group has changed. PixiJS has no event for this, so the methods that it calls
 * for each change are replaced.
 */
function watchChanges(group: RenderGroup, onChange: () => void) {
  for (const method of ['onChildUpdate', 'onChildViewUpdate', 'removeChild'] as const) {
    const originalMethod = group[method]
    group[method] = (child) => {
      originalMethod.call(group, child)
      onChange()
    }
  }
}

/** Creates a stage in the element `host`. The stage is destroyed when `life` ends. */
export async function createCanvasStage(life: Lifetime, host: HTMLElement, size: StageSize): Promise<CanvasStage> {
  return new CanvasStage(await life.unlessEnded(getRenderer()), life, host, size)
}

/** A canvas that is redrawn automatically when something on it has changed. */
export class CanvasStage {
  /** Container for everything that the stage shows. It is destroyed with its children when the stage ends. */
  readonly root = new Container({ isRenderGroup: true })
  /** False in a browser without WebGL. If the stage contained a mesh there, PixiJS would draw nothing at all. */
  readonly canDrawMeshes: boolean
  readonly #ticker = new Ticker()
  readonly #textureLife = new Lifetime()
  readonly #renderer: Renderer
  readonly #life: Lifetime
  /** Element that contains the canvas. Add listeners for pointer events here. */
  readonly host: HTMLElement
  readonly #size: Required<StageSize>
  /** Canvas pixels for each drawing unit. */
  #resolution = 1
  #hasChanged = false
  #canvas!: HTMLCanvasElement

  constructor(renderer: Renderer, life: Lifetime, host: HTMLElement, { overhang = 0, ...size }: StageSize) {
    this.#renderer = renderer
    this.canDrawMeshes = 'mesh' in renderer.renderPipes
    this.#life = life
    this.host = host
    this.#size = { ...size, overhang }
    this.root.x = overhang
    this.#ticker.add(() => this.#drawChanges(), undefined, UPDATE_PRIORITY.LOW)
    watchChanges(this.root.renderGroup, () => {
      this.#hasChanged = true
      if (!life.hasEnded)
        this.#ticker.start()
    })

    // A single stage shows the renderer's own canvas. If there are several stages, each one copies its drawing to a
    // canvas of its own.
    stages.forEach(stage => stage.#canvas === renderer.canvas && stage.#setCanvas(document.createElement('canvas')))
    this.#setCanvas(stages.size ? document.createElement('canvas') : renderer.canvas)
    stages.add(this)

    const resizeObserver = new ResizeObserver(() => this.#updateResolution())
    resizeObserver.observe(host)
    // The window may move to a monitor with another pixel density.
    matchMedia(`(resolution: ${devicePixelRatio}dppx)`).addEventListener('change', () => this.#updateResolution(), { signal: life.signal })
    life.onEnd(() => {
      resizeObserver.disconnect()
      stages.delete(this)
      this.#ticker.destroy()
      this.#canvas.remove()
      this.root.destroy({ children: true })
      this.#textureLife.end()
    })
  }

  #setCanvas(canvas: HTMLCanvasElement) {
    this.#canvas?.remove()
    this.#canvas = canvas
    const { width, overhang } = this.#size
    const toPercent = (length: number) => `${100 * length / width}%`
    Object.assign(canvas.style, { width: toPercent(width + 2 * overhang), margin: `0 ${toPercent(-overhang)} ${toPercent(-overhang)}` })
    // Draw before the canvas becomes visible, because it may still contain the drawing of another stage.
    this.#updateResolution()
    this.host.append(canvas)
  }

  /** Adapts the resolution to the screen. The maximum is 2, because cheap tablets draw larger canvases too slowly. */
  #updateResolution() {
    const { width } = this.#size
    this.#resolution = Math.min(2, (this.host.clientWidth || width) * devicePixelRatio / width)
    this.draw()
  }

  /** Draws the stage if it has changed. Otherwise stops the ticker, unless `runEveryFrame` still needs it. */
  #drawChanges() {
    if (this.#hasChanged)
      this.draw()
    else if (this.#ticker.count === 1)
      this.#ticker.stop()
  }

  /** Draws the stage immediately, even if nothing has changed. */
  draw() {
    if (this.#life.hasEnded)
      return
    this.#hasChanged = false
    const { width, height, overhang } = this.#size
    const { canvas } = this.#renderer
    this.#renderer.resize(width + 2 * overhang, height + overhang, this.#resolution)
    this.#renderer.render(this.root)
    Ticker.system.update()
    if (this.#canvas === canvas)
      return
    Object.assign(this.#canvas, { width: canvas.width, height: canvas.height })
    this.#canvas.getContext('2d')!.drawImage(canvas, 0, 0)
  }

  /** Converts the position of a pointer event to drawing units. */
  toDrawingUnits({ clientX, clientY }: { clientX: number, clientY: number }): { x: number, y: number } {
    const { width, height, overhang } = this.#size
    const canvasBox = this.#canvas.getBoundingClientRect()
    return {
      x: (clientX - canvasBox.x) / canvasBox.width * (width + 2 * overhang) - overhang,
      y: (clientY - canvasBox.y) / canvasBox.height * (height + overhang),
    }
  }

  /** Calls `action` before every frame, with the seconds since the last frame. Returns a function that stops this. */
  runEveryFrame(action: (secondsSinceLastFrame: number) => void): () => void {
    const life = new Lifetime(this.#life)
    const runAction = () => action(this.#ticker.deltaMS / 1000)
    this.#ticker.add(runAction)
    this.#ticker.start()
    life.onEnd(() => this.#ticker.remove(runAction))
    return () => life.end()
  }

  /** Loads a picture as a texture. The texture is released when the stage ends. */
  loadTexture(url: string): Promise<Texture> {
    return loadSharedTexture(this.#textureLife, url)
  }
}
