import type { Game } from '../kit/game'
import type { LevelName, Pair, Picture } from './rules'
import { Texture } from 'pixi.js'
import { palette } from '@/config/palette'
import { useStore } from '@/store'
import { Lifetime } from '@/utils/lifetime'
import { boardRoom, homeRoom, tableRoom } from './rooms'
import { Board, drawTable } from './rules'

const pathOf = ({ name }: Picture) => `graphicscode/img/graphicscode/${name}.png`

export async function play(game: Game) {
  await game.load(game.life, 'graphicscode/img/a0.json', homeRoom.ground, tableRoom.ground)
  const burii = () => void game.audio.sound('burii')
  const music = () => void game.audio.sound('gong')
  function back() {
    burii()
    game.leave()
  }
  game.open(homeRoom, { play: learn, close: game.close })

  /** Shows what stands for what, until the child knows it. */
  function learn() {
    let table: Pair[] = []
    const { room, things } = game.open(tableRoom, {
      primary: () => choose('primary'),
      intermediate: () => choose('intermediate'),
      advanced: () => choose('advanced'),
      start: () => search(table),
      back,
      music,
      close: game.close,
    })
    const { isMainZoom } = useStore()
    const lines = Array.from({ length: 5 }, (_, i) => {
      const [x, y] = [580 + i % 2 * 580, 235 + Math.floor(i / 2) * 200]
      // White would be lost on the board.
      if (isMainZoom)
        room.show(game.picture('ground'), x + 125, y)
      room.show(game.picture('equals'), x + 125, y).tint = isMainZoom ? '#FFFFFF' : palette.ink
      return { graphic: room.show(Texture.EMPTY, x, y), code: room.show(Texture.EMPTY, x + 250, y) }
    })
    let drawing = new Lifetime(room.life)

    /** Nobody can begin before the table of the chosen level is there. */
    function offerStart(isReady: boolean) {
      things.start.target!.off = !isReady
      things.start.sprite.alpha = isReady ? 1 : 0.5
    }

    async function choose(level: LevelName) {
      burii()
      offerStart(false)
      room.choose([things.primary, things.intermediate, things.advanced], things[level])
      drawing.end()
      drawing = new Lifetime(room.life)
      const drawn = drawTable(level)
      await game.load(drawing, ...drawn.flatMap(({ graphic, code }) => [pathOf(graphic), pathOf(code)]))
      table = drawn
      offerStart(true)
      lines.forEach((line, i) => (['graphic', 'code'] as const).forEach((side) => {
        line[side].texture = game.picture(pathOf(drawn[i]![side]))
        // It may still be popping up from the last table.
        line[side].scale = 1
        room.appear(line[side], i * 0.06)
      }))
    }
    void choose('primary')
  }

  /** Shows the pictures of a table without what they stand for. */
  function search(table: readonly Pair[]) {
    burii()
    const { room } = game.open(boardRoom, { back, music, close: game.close })
    const board = new Board(table)
    const halo = room.show(game.picture('halo'), 0, 0)
    halo.visible = false
    const shown = new Map(board.pictures.map((picture, at) => {
      const sprite = room.show(game.picture(pathOf(picture)), 580 + at % 5 * 200, 342 + Math.floor(at / 5) * 200)
      const target = room.touch(sprite, picture.label, () => take(picture))
      room.appear(sprite, at * 0.03)
      return [picture, { sprite, target }]
    }))

    function take(picture: Picture) {
      burii()
      const { chosen } = board
      const isPair = board.take(picture)
      halo.visible = !!board.chosen
      halo.position.copyFrom(shown.get(picture)!.sprite)
      for (const one of [picture, chosen]) {
        if (!one)
          continue
        const { sprite, target } = shown.get(one)!
        target.chosen = board.chosen === one
        target.off = isPair
        void room.move(sprite, { alpha: isPair ? 0 : 1, rotation: target.chosen ? 0.12 : 0, duration: 0.2 })
      }
      if (board.isWon) {
        game.finish({ value: 'victory', again: back, menu() {
          back()
          game.leave()
        } })
      }
    }
  }
}
