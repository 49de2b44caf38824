import type { Sprite } from 'pixi.js'
import type { Game } from '../shared/game'
import type { Room } from '../shared/room'
import type { Difficulty, Level } from './rules'
import { randomNumBoth } from '@/utils/randomNumbers'
import { createAwaitableChoice } from '../shared/awaitableChoice'
import { getGridCell } from '../shared/grid'
import { homeRoom, levelRooms, shellRoom } from './rooms'
import { getCellIndexes, levels, pickRandomStepCount, planRandomShellSwaps } from './rules'

export async function startGame(game: Game, difficulty: Difficulty = 'difficulties'): Promise<void> {
  await game.loadPictures('lollipop/img/a0.json', homeRoom.background)
  game.openRoom(homeRoom, { play: () => openLevelRoom(game, difficulty), close: game.closeGame })
}

function openLevelRoom(game: Game, difficulty: Difficulty) {
  const levelHandlers = levels[difficulty].map((level, index) => [`level${index + 1}`, () => startLevel(game, level)])
  game.openRoom(levelRooms[difficulty], {
    ...Object.fromEntries(levelHandlers),
    back: () => game.closeRoom(),
    close: game.closeGame,
  })
}

/** Shows the pearl for a moment, shuffles the closed shells, and lets the child open one of them. */
async function startLevel(game: Game, level: Level) {
  const goBack = () => game.closeRoom()
  const { room } = game.openRoom(shellRoom, { back: goBack, close: game.closeGame })
  const cellIndexes = getCellIndexes(level)
  const pearlIndex = randomNumBoth(0, cellIndexes.length - 1)
  const shells = cellIndexes.map((index) => {
    const { x, y, width } = getGridCell(index, level)
    const texture = game.getPicture(index === pearlIndex ? 'pearl' : 'closed')
    return room.addPicture(texture, x, y, width / texture.width)
  })
  const pearlShell = shells[pearlIndex]!
  await room.life.wait(2000)
  pearlShell.texture = game.getPicture('closed')

  const shuffledShells = await shuffleShells(room, level, shells, pearlShell)
  const tappedShell = await waitForTappedShell(room, shuffledShells)

  const isRight = tappedShell === pearlShell
  tappedShell.texture = game.getPicture(isRight ? 'pearl' : 'empty')
  await room.life.wait(1800)
  game.showResult({ value: isRight ? 'victory' : 'fail', menu: goBack, again() {
    goBack()
    void startLevel(game, level)
  } })
}

/**
 * Moves the shells to other cells in several steps. `shells` has one shell for each cell, in the order of the cells.
 * Returns the shells in their new order.
 */
async function shuffleShells(room: Room, level: Level, shells: readonly Sprite[], pearlShell: Sprite) {
  const stepCount = pickRandomStepCount()
  let currentShells = shells
  for (let step = 0; step < stepCount; step++) {
    await room.life.wait(level.stepSeconds * 1000)
    const previousShells = currentShells
    const previousIndexes = planRandomShellSwaps(level, previousShells.indexOf(pearlShell), stepCount)
    currentShells = previousIndexes.map(previousIndex => previousShells[previousIndex]!)

    for (const [index, shell] of currentShells.entries()) {
      const hasNewCell = previousIndexes[index] !== index
      const { x, y } = getGridCell(index, level)
      if (hasNewCell)
        void room.animate(shell, { x, y, duration: level.stepSeconds, ease: 'power1.out', overwrite: true })
    }
  }

  await room.life.wait(level.stepSeconds * 1000)
  // The last animation can be a little late, but the shells must be in their cells before the child may tap them.
  currentShells.forEach((shell, index) => shell.position.copyFrom(getGridCell(index, level)))
  return currentShells
}

/** Waits until the child taps a shell. After that, the shells can't be tapped any more. */
async function waitForTappedShell(room: Room, shells: readonly Sprite[]): Promise<Sprite> {
  const { choose, waitForChoice } = createAwaitableChoice<Sprite>()
  const targets = shells.map((shell, index) => room.addTapTarget(shell, `第${index + 1}个贝壳`, () => choose(shell)))
  const tappedShell = await waitForChoice()
  targets.forEach(target => target.isDisabled = true)
  return tappedShell
}
