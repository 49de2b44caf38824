import type { CanvasStage } from '@/composables/canvasStage'
import type { BeadSkin } from '@/utils/abacus/abacusSettings'
import type { AbacusGeometry } from '@/utils/abacus/canvasGeometry'
import { Container, Sprite, Text, TextStyle } from 'pixi.js'
import { convertDigitToBeads, decimalRodCount, hasUnitPoint } from '@/utils/abacus/beads'
import { getBeadYPositions } from '@/utils/abacus/canvasGeometry'

const unitPointBead = 'zhifayanshi_ic_bead_red'

interface Rod {
  digit: number
  beads: Sprite[]
  label: Text
}

/** The drawing of an abacus: background, beads, and a digit above each rod. */
export class AbacusBoard extends Container {
  readonly rods: Rod[]
  readonly #background = this.addChild(new Sprite())
  readonly #stage: CanvasStage
  #skin?: BeadSkin

  constructor(readonly geometry: AbacusGeometry, stage: CanvasStage) {
    super()
    this.#stage = stage
    // Hide the digits until the pictures of the abacus are loaded.
    this.visible = false
    const { rodCount, firstRod, pitch, label } = geometry
    const style = new TextStyle({ ...label, fontFamily: 'Arial', fontWeight: 'bold' })
    this.rods = Array.from({ length: rodCount }, (_, rodIndex) => {
      const x = firstRod + pitch * rodIndex
      return {
        digit: 0,
        beads: convertDigitToBeads(0).map((_, bead) => this.addChild(new Sprite({ anchor: 0.5, x, y: getBeadYPositions(geometry, bead).rest }))),
        label: this.addChild(new Text({ text: '0', x, anchor: { x: 0.5, y: 0 }, style })),
      }
    })
  }

  get digits(): number[] {
    return this.rods.map(rod => rod.digit)
  }

  /** Loads and shows the pictures for a bead style and for the light or dark theme. */
  async loadPictures(skin: BeadSkin, isLight: boolean) {
    this.#skin = skin
    const names = [this.geometry.background[isLight ? 0 : 1], skin, unitPointBead]
    const [background, bead, unitBead] = await Promise.all(names.map(name => this.#stage.loadTexture(`./pixi/classroom/zhifayanshi_skill/${name}.png`)))
    // Ignore these pictures if another bead style was chosen while they were loading.
    if (this.destroyed || this.#skin !== skin)
      return
    this.visible = true
    this.#updateAriaLabel()
    // Set the sizes explicitly, because the pictures can have any resolution.
    this.#background.texture = background!
    this.#background.setSize(this.geometry.width, this.geometry.height)
    this.rods.forEach((rod, rodIndex) => rod.beads.forEach((sprite, beadIndex) => {
      sprite.texture = (beadIndex === 1 && hasUnitPoint(rodIndex, this.rods.length, decimalRodCount) ? unitBead : bead)!
      sprite.setSize(80 * this.geometry.beadScale, 30 * this.geometry.beadScale)
    }))
  }

  /** Returns the nearest bead on the rod, because fingers often miss the bead. Undefined if no bead is near. */
  findNearestBead({ x, y }: { x: number, y: number }): { rod: number, bead: number } | undefined {
    const { firstRod, pitch, earth } = this.geometry
    const rod = Math.round((x - firstRod) / pitch)
    const distances = this.rods[rod]?.beads.map(bead => Math.abs(bead.y - y)) ?? []
    const smallestDistance = Math.min(...distances)
    return smallestDistance <= earth.pitch ? { rod, bead: distances.indexOf(smallestDistance) } : undefined
  }

  /**
   * Sets the digit of a rod. Returns a function that draws the moving beads for a progress from 0 (old digit) to 1 (new
   * digit).
   */
  startMove(rodIndex: number, digit: number): (progress: number) => void {
    const rod = this.rods[rodIndex]!
    const oldHeights = rod.beads.map(bead => bead.y)
    const newHeights = convertDigitToBeads(digit).map((counts, bead) => getBeadYPositions(this.geometry, bead)[counts ? 'set' : 'rest'])
    rod.digit = digit
    return (progress) => {
      rod.beads.forEach((bead, index) => bead.y = oldHeights[index]! + (newHeights[index]! - oldHeights[index]!) * progress)
      if (progress === 1) {
        rod.label.text = String(digit)
        this.#updateAriaLabel()
      }
    }
  }

  /** Screen readers can't read the canvas, so they read the digits from this label. */
  #updateAriaLabel() {
    this.#stage.host.ariaLabel = this.rods.map(rod => rod.label.text).join('')
  }

  showDigits(digits: number[]) {
    digits.forEach((digit, rodIndex) => this.startMove(rodIndex, digit)(1))
  }
}
