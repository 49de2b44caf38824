import type { Stage } from '@/composables/useStage'
import type { Geometry } from '@/utils/abacus/geometry'
import type { BeadSkin } from '@/utils/abacus/settings'
import { Container, Sprite, Text, TextStyle } from 'pixi.js'
import { beads, decimalRods, isUnitRod } from '@/utils/abacus/beads'
import { heights } from '@/utils/abacus/geometry'

const unitBead = 'zhifayanshi_ic_bead_red'

interface Rod {
  digit: number
  beads: Sprite[]
  label: Text
}

/** The frame of an abacus with its beads and a label above every rod. */
export class Board extends Container {
  readonly rods: Rod[]
  readonly #background = this.addChild(new Sprite())
  readonly #stage: Stage
  #skin?: BeadSkin

  constructor(readonly geometry: Geometry, stage: Stage) {
    super()
    this.#stage = stage
    // Digits without an abacus would say nothing.
    this.visible = false
    const { rods, firstRod, pitch, label } = geometry
    const style = new TextStyle({ ...label, fontFamily: 'Arial', fontWeight: 'bold' })
    this.rods = Array.from({ length: rods }, (_, at) => {
      const x = firstRod + pitch * at
      return {
        digit: 0,
        beads: beads(0).map((_, bead) => this.addChild(new Sprite({ anchor: 0.5, x, y: heights(geometry, bead).rest }))),
        label: this.addChild(new Text({ text: '0', x, anchor: { x: 0.5, y: 0 }, style })),
      }
    })
  }

  get digits() {
    return this.rods.map(rod => rod.digit)
  }

  /** Gives it the pictures of a theme and a bead style. */
  async dress(skin: BeadSkin, light: boolean) {
    this.#skin = skin
    const names = [this.geometry.background[light ? 0 : 1]!, skin, unitBead]
    const [background, bead, unit] = await Promise.all(names.map(name => this.#stage.picture(`./pixi/classroom/zhifayanshi_skill/${name}.png`)))
    // An earlier choice may arrive after a later one.
    if (this.destroyed || this.#skin !== skin)
      return
    this.visible = true
    this.#tell()
    // Sizes are set, whatever number of points the pictures have.
    this.#background.texture = background!
    this.#background.setSize(this.geometry.width, this.geometry.height)
    this.rods.forEach((rod, at) => rod.beads.forEach((sprite, place) => {
      sprite.texture = (place === 1 && isUnitRod(at, this.rods.length, decimalRods) ? unit : bead)!
      sprite.setSize(80 * this.geometry.beadScale, 30 * this.geometry.beadScale)
    }))
  }

  /** The bead at a place or, since fingers are thick, the nearest one on that rod. */
  beadAt({ x, y }: { x: number, y: number }): { rod: number, bead: number } | undefined {
    const { firstRod, pitch, earth } = this.geometry
    const rod = Math.round((x - firstRod) / pitch)
    const ways = this.rods[rod]?.beads.map(bead => Math.abs(bead.y - y)) ?? []
    const way = Math.min(...ways)
    return way <= earth.pitch ? { rod, bead: ways.indexOf(way) } : undefined
  }

  /** Sends a rod's beads on their way to another digit. The result moves them; at 1 they have arrived. */
  move(at: number, digit: number): (progress: number) => void {
    const rod = this.rods[at]!
    const from = rod.beads.map(bead => bead.y)
    const to = beads(digit).map((set, bead) => heights(this.geometry, bead)[set ? 'set' : 'rest'])
    rod.digit = digit
    return (progress) => {
      rod.beads.forEach((bead, place) => bead.y = from[place]! + (to[place]! - from[place]!) * progress)
      if (progress === 1) {
        rod.label.text = String(digit)
        this.#tell()
      }
    }
  }

  /** For those who can't see it. */
  #tell() {
    this.#stage.host.ariaLabel = this.rods.map(rod => rod.label.text).join('')
  }

  show(digits: number[]) {
    digits.forEach((digit, at) => this.move(at, digit)(1))
  }
}
