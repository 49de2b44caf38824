import type { Sprite } from 'pixi.js'
import type { Game } from '../shared/game'
import type { Position, Room, TapTarget } from '../shared/room'
import type { Colour, Fish, Shape } from './rules'
import { Texture } from 'pixi.js'
import { createAwaitableChoice } from '../shared/awaitableChoice'
import { roomWidth } from '../shared/roomLayout'
import { FishingHook } from './fishingHook'
import { fishPositions, pondRoom } from './rooms'
import { colourNames, createRandomTextColour, shapeNames } from './rules'

/** A fish with its picture and its tap target. */
interface SwimmingFish {
  fish: Fish
  sprite: Sprite
  target: TapTarget
}

interface Pond {
  /** Shows the word for the colour or shape that the child must look for. */
  showWord: (wantedTrait: Shape | Colour) => void
  /**
   * Waits until the child taps a fish. Taps are ignored until all fish have reached their positions, and also for a
   * moment after each tap, so that a double tap on a wrong fish costs only one heart.
   */
  waitForTappedFish: () => Promise<SwimmingFish>
  /** Pulls a fish out of the water. */
  catchFish: (caughtFish: SwimmingFish) => Promise<void>
}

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

/** Adds a fish on the right of the room. Resolves when the fish has reached its position. */
function addFish(
  game: Game,
  room: Room,
  fish: Fish,
  { x, y }: Position,
  onTap: (tappedFish: SwimmingFish) => void,
): Promise<void> {
  const sprite = room.addPicture(game.getPicture(getFishPicture(fish)), x + roomWidth, y)
  const target = room.addTapTarget(sprite, getFishLabel(fish), (position) => {
    game.playGong()
    void room.showSparks(game.getPicture('spark'), position)
    onTap({ fish, sprite, target })
  })
  return swimTo(x, sprite, target, room)
}

/** Adds the fishing hook, the fish and the word to the room. Resolves when the fish begin to swim into the room. */
export async function createPond(game: Game, room: Room, allFish: readonly Fish[]): Promise<Pond> {
  const hook = new FishingHook(game, room)
  await game.loadPictures(...allFish.map(getFishPicture))

  const { x, y } = pondRoom.items.board
  const word = room.addPicture(Texture.EMPTY, x, y - 8)
  const { choose, waitForChoice } = createAwaitableChoice<SwimmingFish>()
  const arrivals = allFish.map((fish, index) => addFish(game, room, fish, fishPositions[index]!, choose))
  /** Taps on the fish are ignored until this promise resolves. */
  let tapPause: Promise<unknown> = Promise.all(arrivals)

  return {
    showWord(wantedTrait) {
      const isFirstWord = word.texture === Texture.EMPTY
      word.texture = game.getPicture(`word_${wantedTrait}`)
      word.tint = createRandomTextColour()
      if (!isFirstWord)
        room.popIn(word)
    },
    async waitForTappedFish() {
      await tapPause
      const tappedFish = await waitForChoice()
      tapPause = room.life.wait(400)
      return tappedFish
    },
    async catchFish({ sprite, target }) {
      target.isDisabled = true
      await hook.catchFish(sprite)
    },
  }
}
