import type { Sprite } from 'pixi.js'
import type { Game, GameResult } from '../shared/game'
import type { Position, Room, TapTarget } from '../shared/room'
import type { Fish } from './rules'
import { useTimeAndLives } from '@/composables/useTimeAndLives'
import { roomWidth } from '../shared/roomLayout'
import { FishingHook } from './fishingHook'
import { colourRoom, fishPositions, homeRoom, pondRoom, shapeRoom } from './rooms'
import { colourNames, createRandomFish, createRandomTextColour, hasTrait, pickWantedTrait, shapeNames } from './rules'

const getFishPicture = ({ shape, colour }: Fish) => `fisherman/img/fish/${shape}_${colour}.png`
const getFishLabel = ({ shape, colour }: Fish) => `${colourNames[colour]}${shapeNames[shape]}`

/** Moves a fish and its tap target to the left until the fish has reached `x`. */
async function swimTo(x: number, fish: Sprite, target: TapTarget, room: Room) {
  function updateTapTarget() {
    target.x = fish.x
    // A fish outside the room can't be tapped.
    target.isDisabled = fish.x > roomWidth
  }
  updateTapTarget()
  const stopUpdating = room.life.runEvery(100, updateTapTarget)
  await room.animate(fish, { x, duration: 6, ease: 'sine.out' })
  stopUpdating()
  updateTapTarget()
}

export async function startGame(game: Game): Promise<void> {
  await game.loadPictures(game.life, 'fisherman/img/a0.json', homeRoom.background)
  const playGong = () => void game.audio.sound('gong')
  function goBack() {
    playGong()
    game.closeRoom()
  }
  game.openRoom(homeRoom, {
    colours: () => openLearningRoom(colourRoom),
    forms: () => openLearningRoom(shapeRoom),
    play: startFishing,
    close: game.closeGame,
  })

  async function openLearningRoom(learningRoom: typeof colourRoom) {
    playGong()
    await game.loadPictures(game.createRoomLoadingLifetime(), learningRoom.background)
    game.openRoom(learningRoom, { back: goBack, close: game.closeGame })
  }

  async function startFishing() {
    playGong()
    const { room, items } = game.openRoom(pondRoom, {
      back() {
        goBack()
        game.restartMusic()
      },
      close() {
        playGong()
        game.closeGame()
      },
      music: playGong,
    })
    const hearts = [items.heart1.sprite, items.heart2.sprite, items.heart3.sprite]
    const round = useTimeAndLives(room.life, { lives: hearts.length, onEnd: () => showResult('fail') })
    const hook = new FishingHook(game, room)

    let remainingFish = createRandomFish()
    await game.loadPictures(room.life, ...remainingFish.map(getFishPicture))
    let wantedTrait = pickWantedTrait(remainingFish)
    const word = room.addPicture(game.getPicture(`word_${wantedTrait}`), items.board.sprite.x, items.board.sprite.y - 8)
    word.tint = createRandomTextColour()

    /** True while the fish swim in, while one is being caught, and for a moment after a mistake. */
    let isBusy = true
    const swimmingFish = remainingFish.map((fish, index) => addFish(fish, fishPositions[index]!))
    await Promise.all(swimmingFish)
    isBusy = false

    /** Adds a fish on the right of the room. Resolves when the fish has reached its position. */
    function addFish(fish: Fish, { x, y }: Position): Promise<void> {
      const sprite = room.addPicture(game.getPicture(getFishPicture(fish)), x + roomWidth, y)
      const target = room.addTapTarget(sprite, getFishLabel(fish), (position) => {
        playGong()
        void room.showSparks(game.getPicture('spark'), position)
        if (!isBusy)
          void selectFish(fish, sprite, target)
      })
      return swimTo(x, sprite, target, room)
    }

    async function selectFish(fish: Fish, sprite: Sprite, target: TapTarget) {
      isBusy = true
      if (hasTrait(fish, wantedTrait)) {
        target.isDisabled = true
        await hook.catchFish(sprite)
        removeCaughtFish(fish)
      }
      else {
        loseHeart()
        // Ignore taps for a moment, so that a double tap on a wrong fish costs only one life.
        await room.life.wait(400)
      }
      isBusy = false
    }

    function loseHeart() {
      round.loseLife()
      hearts.forEach((heart, index) => heart.visible = index < round.livesLeft.value)
    }

    /** Shows the next word, or the result after the last fish. */
    function removeCaughtFish(caughtFish: Fish) {
      remainingFish = remainingFish.filter(fish => fish !== caughtFish)
      if (!remainingFish.length)
        return showResult('victory')
      wantedTrait = pickWantedTrait(remainingFish)
      word.texture = game.getPicture(`word_${wantedTrait}`)
      word.tint = createRandomTextColour()
      room.popIn(word)
    }

    function showResult(value: GameResult['value']) {
      game.showResult({ value, menu: goBack, again() {
        game.closeRoom()
        void startFishing()
      } })
    }
  }
}
