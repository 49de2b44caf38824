import type { Game } from '../kit/game'
import type { LevelName, Pair, Picture } from './rules'
import { Texture } from 'pixi.js'
import { palette } from '@/config/palette'
import { useStore } from '@/store'
import { Lifetime } from '@/utils/lifetime'
import { boardRoom, homeRoom, tableRoom } from './rooms'
import { Board, drawTable } from './rules'

const getPicturePath = ({ name }: Picture) => `graphicscode/img/graphicscode/${name}.png`

export async function play(game: Game): Promise<void> {
  await game.load(game.life, 'graphicscode/img/a0.json', homeRoom.ground, tableRoom.ground)
  const playTapSound = () => void game.audio.sound('burii')
  const playGong = () => void game.audio.sound('gong')
  function goBack() {
    playTapSound()
    game.leave()
  }
  game.open(homeRoom, { play: openLearningRoom, close: game.close })

  /** Opens the room in which the child learns the pairs by heart. */
  function openLearningRoom() {
    let pairs: Pair[] = []
    const { room, things } = game.open(tableRoom, {
      primary: () => selectLevel('primary'),
      intermediate: () => selectLevel('intermediate'),
      advanced: () => selectLevel('advanced'),
      start: () => openSearchRoom(pairs),
      back: goBack,
      music: playGong,
      close: game.close,
    })
    const { isMainZoom } = useStore()
    const lines = Array.from({ length: 5 }, (_, index) => {
      const [x, y] = [580 + index % 2 * 580, 235 + Math.floor(index / 2) * 200]
      // While the classroom edition is zoomed, page texts are white, and so is the equals sign. Without this dark
      // background, it would be invisible on the white board.
      if (isMainZoom)
        room.show(game.picture('ground'), x + 125, y)
      room.show(game.picture('equals'), x + 125, y).tint = isMainZoom ? '#FFFFFF' : palette.ink
      return { graphic: room.show(Texture.EMPTY, x, y), code: room.show(Texture.EMPTY, x + 250, y) }
    })
    let loadingLife = new Lifetime(room.life)

    /** The child can start only when the pictures of the selected level are displayed. */
    function setStartEnabled(isReady: boolean) {
      things.start.target!.off = !isReady
      things.start.sprite.alpha = isReady ? 1 : 0.5
    }

    async function selectLevel(level: LevelName) {
      playTapSound()
      setStartEnabled(false)
      room.choose([things.primary, things.intermediate, things.advanced], things[level])
      loadingLife.end()
      loadingLife = new Lifetime(room.life)
      const newPairs = drawTable(level)
      await game.load(loadingLife, ...newPairs.flatMap(({ graphic, code }) => [getPicturePath(graphic), getPicturePath(code)]))
      pairs = newPairs
      setStartEnabled(true)
      lines.forEach((line, index) => (['graphic', 'code'] as const).forEach((side) => {
        line[side].texture = game.picture(getPicturePath(newPairs[index]![side]))
        // `popIn` animates up to the current scale, which is too small if the last animation is still running.
        line[side].scale = 1
        room.appear(line[side], index * 0.06)
      }))
    }
    void selectLevel('primary')
  }

  /** Opens the room in which the child finds the pairs from memory. */
  function openSearchRoom(pairs: readonly Pair[]) {
    playTapSound()
    const { room } = game.open(boardRoom, { back: goBack, music: playGong, close: game.close })
    const board = new Board(pairs)
    const halo = room.show(game.picture('halo'), 0, 0)
    halo.visible = false
    const shownPictures = new Map(board.pictures.map((picture, index) => {
      const sprite = room.show(game.picture(getPicturePath(picture)), 580 + index % 5 * 200, 342 + Math.floor(index / 5) * 200)
      const target = room.touch(sprite, picture.label, () => selectPicture(picture))
      room.appear(sprite, index * 0.03)
      return [picture, { sprite, target }]
    }))

    function selectPicture(picture: Picture) {
      playTapSound()
      const { chosen: firstPicture } = board
      const isPair = board.take(picture)
      halo.visible = !!board.chosen
      halo.position.copyFrom(shownPictures.get(picture)!.sprite)
      for (const changedPicture of [picture, firstPicture]) {
        if (!changedPicture)
          continue
        const { sprite, target } = shownPictures.get(changedPicture)!
        target.chosen = board.chosen === changedPicture
        target.off = isPair
        void room.move(sprite, { alpha: isPair ? 0 : 1, rotation: target.chosen ? 0.12 : 0, duration: 0.2 })
      }
      if (board.isWon) {
        game.finish({ value: 'victory', again: goBack, menu() {
          goBack()
          game.leave()
        } })
      }
    }
  }
}
