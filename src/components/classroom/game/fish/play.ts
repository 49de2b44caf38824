import type { Sprite } from 'pixi.js'
import type { Game, GameResult } from '../shared/game'
import type { Position, Room, TapTarget } from '../shared/room'
import type { Fish } from './rules'
import { createChoiceInput } from '../shared/choiceInput'
import { roomWidth } from '../shared/roomLayout'
import { FishingHook } from './fishingHook'
import { colourRoom, fishPositions, homeRoom, pondRoom, shapeRoom } from './rooms'
import { colourNames, createRandomFish, createRandomTextColour, hasTrait, pickWantedTrait, shapeNames } from './rules'

/** A fish that the child has tapped. */
interface TappedFish {
  fish: Fish
  sprite: Sprite
  target: TapTarget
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
  onTap: (tappedFish: TappedFish) => void,
): Promise<void> {
  const sprite = room.addPicture(game.getPicture(getFishPicture(fish)), x + roomWidth, y)
  const target = room.addTapTarget(sprite, getFishLabel(fish), (position) => {
    void game.audio.sound('gong')
    void room.showSparks(game.getPicture('spark'), position)
    onTap({ fish, sprite, target })
  })
  return swimTo(x, sprite, target, room)
}

/** Lets the child catch fish until no fish is left, or no heart. Each wrong fish costs a heart. */
async function catchAllFish(game: Game, room: Room, board: Sprite, hearts: readonly Sprite[]): Promise<GameResult['value']> {
  const hook = new FishingHook(game, room)
  let remainingFish = createRandomFish()
  await game.loadPictures(room.life, ...remainingFish.map(getFishPicture))

  let wantedTrait = pickWantedTrait(remainingFish)
  const word = room.addPicture(game.getPicture(`word_${wantedTrait}`), board.x, board.y - 8)
  word.tint = createRandomTextColour()

  const { choose, waitForChoice } = createChoiceInput<TappedFish>()
  const arrivals = remainingFish.map((fish, index) => addFish(game, room, fish, fishPositions[index]!, choose))
  await Promise.all(arrivals)

  const remainingHearts = [...hearts]
  while (true) {
    const { fish, sprite, target } = await waitForChoice()
    if (!hasTrait(fish, wantedTrait)) {
      remainingHearts.pop()!.visible = false
      if (!remainingHearts.length)
        return 'fail'
      // Ignore taps for a moment, so that a double tap on a wrong fish costs only one heart.
      await room.life.wait(400)
      continue
    }

    target.isDisabled = true
    await hook.catchFish(sprite)
    remainingFish = remainingFish.filter(otherFish => otherFish !== fish)
    if (!remainingFish.length)
      return 'victory'
    wantedTrait = pickWantedTrait(remainingFish)
    word.texture = game.getPicture(`word_${wantedTrait}`)
    word.tint = createRandomTextColour()
    room.popIn(word)
  }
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
    await game.loadPictures(game.createLoadingLifetime(), learningRoom.background)
    game.openRoom(learningRoom, { back: goBack, close: game.closeGame })
  }

  async function startFishing() {
    playGong()
    const { room, items } = game.openRoom(pondRoom, {
      back() {
        goBack()
        game.music.restart()
      },
      close() {
        playGong()
        game.closeGame()
      },
      music: playGong,
    })
    const hearts = [items.heart1.sprite, items.heart2.sprite, items.heart3.sprite]
    const value = await catchAllFish(game, room, items.board.sprite, hearts)
    game.showResult({ value, menu: goBack, again() {
      game.closeRoom()
      void startFishing()
    } })
  }
}
