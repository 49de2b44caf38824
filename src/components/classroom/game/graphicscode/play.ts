import type { Sprite } from 'pixi.js'
import type { Game } from '../shared/game'
import type { Room, RoomItem } from '../shared/room'
import type { LabelledPicture, LevelName, PicturePair } from './rules'
import { Texture } from 'pixi.js'
import { palette } from '@/config/palette'
import { useStore } from '@/store'
import { Lifetime } from '@/utils/lifetime'
import { homeRoom, learningRoom, searchRoom } from './rooms'
import { pairCount, PairSearch, pickRandomPairs } from './rules'

const getPicturePath = ({ name }: LabelledPicture) => `graphicscode/img/graphicscode/${name}.png`

/** Adds two pictures with an equals sign between them to the learning room. The pictures are still empty. */
function addEmptyPair(game: Game, room: Room, index: number): Record<keyof PicturePair, Sprite> {
  const x = 580 + index % 2 * 580
  const y = 235 + Math.floor(index / 2) * 200
  const { isMainZoom } = useStore()
  // While a desktop edition is zoomed, page texts are white, and so is the equals sign. Without this dark background,
  // the sign would be invisible on the white board.
  if (isMainZoom)
    room.addPicture(game.getPicture('ground'), x + 125, y)
  const equalsSign = room.addPicture(game.getPicture('equals'), x + 125, y)
  equalsSign.tint = isMainZoom ? '#FFFFFF' : palette.ink
  return { graphic: room.addPicture(Texture.EMPTY, x, y), code: room.addPicture(Texture.EMPTY, x + 250, y) }
}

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
    /** The pairs that the room shows. Empty until the pictures of the first level have loaded. */
    let shownPairs: PicturePair[] = []
    const { room, items } = game.openRoom(learningRoom, {
      primary: () => selectLevel('primary'),
      intermediate: () => selectLevel('intermediate'),
      advanced: () => selectLevel('advanced'),
      start: () => openSearchRoom(shownPairs),
      back: goBack,
      music: playGong,
      close: game.closeGame,
    })
    const pairSprites = Array.from({ length: pairCount }, (_, index) => addEmptyPair(game, room, index))
    let loadingLife = new Lifetime(room.life)
    void selectLevel('primary')

    async function selectLevel(level: LevelName) {
      playTapSound()
      setStartEnabled(false)
      room.selectItem([items.primary, items.intermediate, items.advanced], items[level])
      // Cancel the level that was selected before, if its pictures are still loading.
      loadingLife.end()
      loadingLife = new Lifetime(room.life)
      const pairs = pickRandomPairs(level)
      const pictures = pairs.flatMap(({ graphic, code }) => [graphic, code])
      await game.loadPictures(loadingLife, ...pictures.map(getPicturePath))
      shownPairs = pairs
      setStartEnabled(true)
      pairs.forEach(({ graphic, code }, index) => {
        showPicture(pairSprites[index]!.graphic, graphic, index * 0.06)
        showPicture(pairSprites[index]!.code, code, index * 0.06)
      })
    }

    /** The child can start only after the pictures of the selected level have loaded. */
    function setStartEnabled(isReady: boolean) {
      items.start.target!.isDisabled = !isReady
      items.start.sprite.alpha = isReady ? 1 : 0.5
    }

    function showPicture(sprite: Sprite, picture: LabelledPicture, delay: number) {
      sprite.texture = game.getPicture(getPicturePath(picture))
      // `popIn` animates up to the current scale, which is too small if the last animation is still running.
      sprite.scale = 1
      room.popIn(sprite, delay)
    }
  }

  /** Opens the room in which the child finds the pairs from memory. */
  function openSearchRoom(pairs: readonly PicturePair[]) {
    playTapSound()
    const { room } = game.openRoom(searchRoom, { back: goBack, music: playGong, close: game.closeGame })
    const board = new PairSearch(pairs)
    const halo = room.addPicture(game.getPicture('halo'), 0, 0)
    halo.visible = false
    const roomItems = new Map<LabelledPicture, Required<RoomItem>>()
    for (const [index, picture] of board.pictures.entries()) {
      const x = 580 + index % 5 * 200
      const y = 342 + Math.floor(index / 5) * 200
      const sprite = room.addPicture(game.getPicture(getPicturePath(picture)), x, y)
      const target = room.addTapTarget(sprite, picture.label, () => selectPicture(picture))
      room.popIn(sprite, index * 0.03)
      roomItems.set(picture, { sprite, target })
    }

    function selectPicture(picture: LabelledPicture) {
      playTapSound()
      const previousPicture = board.selectedPicture
      const isPair = board.selectPicture(picture)
      halo.visible = !!board.selectedPicture
      halo.position.copyFrom(roomItems.get(picture)!.sprite)
      updatePicture(picture, isPair)
      if (previousPicture)
        updatePicture(previousPicture, isPair)
      if (board.areAllPairsFound)
        showVictory()
    }

    /** Tilts the picture if it is selected. Hides it if its pair has been found. */
    function updatePicture(picture: LabelledPicture, isFound: boolean) {
      const { sprite, target } = roomItems.get(picture)!
      const isSelected = picture === board.selectedPicture
      target.isSelected = isSelected
      target.isDisabled = isFound
      void room.animate(sprite, { alpha: isFound ? 0 : 1, rotation: isSelected ? 0.12 : 0, duration: 0.2 })
    }

    function showVictory() {
      game.showResult({ value: 'victory', again: goBack, menu() {
        goBack()
        game.closeRoom()
      } })
    }
  }
}
