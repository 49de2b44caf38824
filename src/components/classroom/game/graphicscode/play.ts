import type { Game } from '../shared/game'
import type { LabelledPicture, LevelName, PicturePair } from './rules'
import { Texture } from 'pixi.js'
import { palette } from '@/config/palette'
import { useStore } from '@/store'
import { Lifetime } from '@/utils/lifetime'
import { homeRoom, learningRoom, searchRoom } from './rooms'
import { PairSearch, pickRandomPairs } from './rules'

const getPicturePath = ({ name }: LabelledPicture) => `graphicscode/img/graphicscode/${name}.png`

export async function startGame(game: Game): Promise<void> {
  await game.loadPictures(game.life, 'graphicscode/img/a0.json', homeRoom.background, learningRoom.background)
  const playTapSound = () => void game.audio.sound('burii')
  const playGong = () => void game.audio.sound('gong')
  function goBack() {
    playTapSound()
    game.closeRoom()
  }
  game.openRoom(homeRoom, { play: openLearningRoom, close: game.closeGame })

  /** Opens the room in which the child learns the pairs by heart. */
  function openLearningRoom() {
    let pairs: PicturePair[] = []
    const { room, items } = game.openRoom(learningRoom, {
      primary: () => selectLevel('primary'),
      intermediate: () => selectLevel('intermediate'),
      advanced: () => selectLevel('advanced'),
      start: () => openSearchRoom(pairs),
      back: goBack,
      music: playGong,
      close: game.closeGame,
    })
    const { isMainZoom } = useStore()
    const lines = Array.from({ length: 5 }, (_, index) => {
      const [x, y] = [580 + index % 2 * 580, 235 + Math.floor(index / 2) * 200]
      // While a desktop edition is zoomed, page texts are white, and so is the equals sign. Without this dark
      // background, the sign would be invisible on the white board.
      if (isMainZoom)
        room.addPicture(game.getPicture('ground'), x + 125, y)
      room.addPicture(game.getPicture('equals'), x + 125, y).tint = isMainZoom ? '#FFFFFF' : palette.ink
      return { graphic: room.addPicture(Texture.EMPTY, x, y), code: room.addPicture(Texture.EMPTY, x + 250, y) }
    })
    let loadingLife = new Lifetime(room.life)

    /** The child can start only after the pictures of the selected level have loaded. */
    function setStartEnabled(isReady: boolean) {
      items.start.target!.isDisabled = !isReady
      items.start.sprite.alpha = isReady ? 1 : 0.5
    }

    async function selectLevel(level: LevelName) {
      playTapSound()
      setStartEnabled(false)
      room.selectItem([items.primary, items.intermediate, items.advanced], items[level])
      loadingLife.end()
      loadingLife = new Lifetime(room.life)
      const newPairs = pickRandomPairs(level)
      await game.loadPictures(loadingLife, ...newPairs.flatMap(({ graphic, code }) => [getPicturePath(graphic), getPicturePath(code)]))
      pairs = newPairs
      setStartEnabled(true)
      lines.forEach((line, index) => (['graphic', 'code'] as const).forEach((side) => {
        line[side].texture = game.getPicture(getPicturePath(newPairs[index]![side]))
        // `popIn` animates up to the current scale, which is too small if the last animation is still running.
        line[side].scale = 1
        room.popIn(line[side], index * 0.06)
      }))
    }
    void selectLevel('primary')
  }

  /** Opens the room in which the child finds the pairs from memory. */
  function openSearchRoom(pairs: readonly PicturePair[]) {
    playTapSound()
    const { room } = game.openRoom(searchRoom, { back: goBack, music: playGong, close: game.closeGame })
    const board = new PairSearch(pairs)
    const halo = room.addPicture(game.getPicture('halo'), 0, 0)
    halo.visible = false
    const shownPictures = new Map(board.pictures.map((picture, index) => {
      const sprite = room.addPicture(game.getPicture(getPicturePath(picture)), 580 + index % 5 * 200, 342 + Math.floor(index / 5) * 200)
      const target = room.addTapTarget(sprite, picture.label, () => selectPicture(picture))
      room.popIn(sprite, index * 0.03)
      return [picture, { sprite, target }]
    }))

    function selectPicture(picture: LabelledPicture) {
      playTapSound()
      const { selectedPicture: firstPicture } = board
      const isPair = board.selectPicture(picture)
      halo.visible = !!board.selectedPicture
      halo.position.copyFrom(shownPictures.get(picture)!.sprite)
      for (const changedPicture of [picture, firstPicture]) {
        if (!changedPicture)
          continue
        const { sprite, target } = shownPictures.get(changedPicture)!
        target.isSelected = board.selectedPicture === changedPicture
        target.isDisabled = isPair
        void room.animate(sprite, { alpha: isPair ? 0 : 1, rotation: target.isSelected ? 0.12 : 0, duration: 0.2 })
      }
      if (board.areAllPairsFound) {
        game.showResult({ value: 'victory', again: goBack, menu() {
          goBack()
          game.closeRoom()
        } })
      }
    }
  }
}
