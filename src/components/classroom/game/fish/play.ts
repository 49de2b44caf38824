import type { Game, GameResult } from '../shared/game'
import type { Room } from '../shared/room'
import { Hearts } from '../shared/hearts'
import { createPond } from './pond'
import { colourRoom, homeRoom, pondRoom, shapeRoom } from './rooms'
import { createRandomFish, hasTrait, pickWantedTrait } from './rules'

export async function startGame(game: Game): Promise<void> {
  await game.loadPictures('fisherman/img/a0.json', homeRoom.background)
  game.openRoom(homeRoom, {
    colours: () => openLearningRoom(game, colourRoom),
    forms: () => openLearningRoom(game, shapeRoom),
    play: () => startFishing(game),
    close: game.closeGame,
  })
}

function goBack(game: Game) {
  game.playGong()
  game.closeRoom()
}

/** Opens the room in which the child learns the names of the colours or shapes. */
async function openLearningRoom(game: Game, learningRoom: typeof colourRoom) {
  game.playGong()
  await game.files.loadPictures([learningRoom.background], game.startChoice())
  game.openRoom(learningRoom, { back: () => goBack(game), close: game.closeGame })
}

async function startFishing(game: Game) {
  game.playGong()
  const { room, items } = game.openRoom(pondRoom, {
    back() {
      goBack(game)
      game.music.restart()
    },
    close() {
      game.playGong()
      game.closeGame()
    },
    music: game.playGong,
  })
  const value = await catchAllFish(game, room, new Hearts(items))
  game.showResult({ value, menu: () => goBack(game), again() {
    game.closeRoom()
    void startFishing(game)
  } })
}

/** Lets the child catch one fish after the other. Each wrong fish costs a heart. */
async function catchAllFish(game: Game, room: Room, hearts: Hearts): Promise<GameResult['value']> {
  const allFish = createRandomFish()
  const pond = await createPond(game, room, allFish)
  const remainingFish = new Set(allFish)
  while (remainingFish.size) {
    const wantedTrait = pickWantedTrait([...remainingFish])
    pond.showWord(wantedTrait)
    const isCaught = await hearts.askUntilRight(async () => {
      const tappedFish = await pond.waitForTappedFish()
      if (!hasTrait(tappedFish.fish, wantedTrait))
        return false
      await pond.catchFish(tappedFish)
      remainingFish.delete(tappedFish.fish)
      return true
    })
    if (!isCaught)
      return 'fail'
  }
  return 'victory'
}
