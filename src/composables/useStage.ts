/**
 * The canvas of every screen that draws on one. A renderer that is made and destroyed again and again leaves memory
 * behind, and a browser holds few graphics contexts. So a renderer lives as long as the page: a screen borrows it
 * and gives it back empty. Only screens that show a canvas at the same time need more than one.
 *
 * This brings the whole renderer along, so only what is itself loaded when needed may import it.
 */
import type { Lifetime } from '@/utils/lifetime'
import { Application, Container } from 'pixi.js'

interface Size {
  /** Of the drawing; the host's styles stretch the canvas. */
  width: number
  height: number
}

export interface Stage {
  /** Empty at first; destroyed with all that it holds when the stage is given back. */
  root: Container
  /** Draws once. Needed only while no frame action runs. */
  draw: () => void
  /** Calls `action` before every frame with the seconds since the last one. The result ends that. */
  everyFrame: (action: (seconds: number) => void) => () => void
}

/** The first is made as soon as this is loaded, so that whoever loads it early finds a renderer ready. */
const idle = [makeApplication()]

async function makeApplication() {
  const app = new Application()
  await app.init({ preference: 'webgl', backgroundAlpha: 0, antialias: true, autoStart: false })
  // A tablet takes the graphics memory from a page in the background; a still picture isn't drawn again by itself.
  app.canvas.addEventListener('webglcontextrestored', () => app.render())
  return app
}

/** Borrows a canvas for a lifetime and puts it into `host`. */
export async function borrowStage(life: Lifetime, host: HTMLElement, { width, height }: Size): Promise<Stage> {
  const app = await (idle.pop() ?? makeApplication())
  life.own(() => {
    app.stop()
    app.canvas.remove()
    app.stage.removeChildren().forEach(child => child.destroy({ children: true }))
    // The last picture must not flash up at the next borrower.
    app.render()
    idle.push(Promise.resolve(app))
  })
  // Who asked may have gone meanwhile.
  await life.of(Promise.resolve())

  // As many points as the screen shows, within what a cheap tablet can fill.
  const sharpness = Math.min(2, Math.max(1, (host.clientWidth || width) * devicePixelRatio / width))
  app.renderer.resize(width, height, sharpness)
  host.append(app.canvas)
  const root = app.stage.addChild(new Container())

  const frames = new Set<() => void>()
  return {
    root,
    draw: () => life.ended || app.render(),
    everyFrame(action) {
      const frame = () => action(app.ticker.deltaMS / 1000)
      app.ticker.add(frame)
      frames.add(frame)
      app.start()
      const stop = () => {
        app.ticker.remove(frame)
        // A still picture costs nothing.
        if (frames.delete(frame) && !frames.size)
          app.stop()
      }
      const disown = life.own(stop)
      return () => {
        disown()
        stop()
      }
    },
  }
}
