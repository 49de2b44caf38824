import type { Game } from '../shared/game'
import type { RoomItem } from '../shared/room'
import type { LabelledPicture, LevelName, PicturePair } from './rules'
import { getPicturePath, PairDisplay } from './pairDisplay'
import { homeRoom, learningRoom, searchRoom } from './rooms'
import { PairSearch, pickRandomPairs } from './rules'

export async function startGame(game: Game): Promise<void> {
  await game.loadPictures('graphicscode/img/a0.json', homeRoom.background, learningRoom.background)
  game.openRoom(homeRoom, { play: () => openLearningRoom(game), close: game.closeGame })
}

function playTapSound(game: Game) {
  void game.audio.sound('burii')
}

function goBack(game: Game) {
  playTapSound(game)
  game.closeRoom()
}

function createCornerButtonHandlers(game: Game) {
  return {
    back: () => goBack(game),
    music: game.playGong,
    close: game.closeGame,
  }
}

/** Opens the room in which the child learns the pairs by heart. */
function openLearningRoom(game: Game) {
  const { room, items } = game.openRoom(learningRoom, {
    primary: () => selectLevel('primary'),
    intermediate: () => selectLevel('intermediate'),
    advanced: () => selectLevel('advanced'),
    start: startSearch,
    ...createCornerButtonHandlers(game),
  })
  const display = new PairDisplay(game, room)
  void selectLevel('primary')

  async function selectLevel(level: LevelName) {
    playTapSound(game)
    // The child can start only after the pictures of the selected level have loaded.
    setEnabled(items.start, false)
    room.selectItem([items.primary, items.intermediate, items.advanced], items[level])
    const pairs = await loadRandomPairs(game, level)
    display.show(pairs)
    setEnabled(items.start, true)
  }

  function startSearch() {
    openSearchRoom(game, display.pairs)
  }
}

function setEnabled({ sprite, target }: RoomItem, isEnabled: boolean) {
  target!.isDisabled = !isEnabled
  sprite.alpha = isEnabled ? 1 : 0.5
}

/**
 * Returns random pairs as soon as their pictures are loaded. If the child selects another level before, the returned
 * promise never resolves, so that only the latest level is shown.
 */
async function loadRandomPairs(game: Game, level: LevelName): Promise<PicturePair[]> {
  const pairs = pickRandomPairs(level)
  const pictures = pairs.flatMap(({ graphic, code }) => [graphic, code])
  await game.files.loadPictures(pictures.map(getPicturePath), game.startChoice())
  return pairs
}

/** Opens the room in which the child finds the pairs from memory. */
function openSearchRoom(game: Game, pairs: readonly PicturePair[]) {
  playTapSound(game)
  const { room } = game.openRoom(searchRoom, createCornerButtonHandlers(game))
  const search = new PairSearch(pairs)
  const halo = room.addPicture(game.getPicture('halo'), 0, 0)
  halo.visible = false
  const items = new Map<LabelledPicture, Required<RoomItem>>()
  for (const [index, picture] of search.pictures.entries()) {
    const x = 580 + index % 5 * 200
    const y = 342 + Math.floor(index / 5) * 200
    const sprite = room.addPicture(game.getPicture(getPicturePath(picture)), x, y)
    const target = room.addTapTarget(sprite, picture.label, () => selectPicture(picture))
    room.popIn(sprite, index * 0.03)
    items.set(picture, { sprite, target })
  }

  function selectPicture(picture: LabelledPicture) {
    playTapSound(game)
    const { tappedPictures, isPair } = search.selectPicture(picture)
    halo.visible = !!search.selectedPicture
    halo.position.copyFrom(items.get(picture)!.sprite)
    tappedPictures.forEach(tappedPicture => updatePicture(tappedPicture, isPair))
    if (search.areAllPairsFound)
      showVictory(game)
  }

  /** Tilts the picture if it is selected. Hides it if its pair has been found. */
  function updatePicture(picture: LabelledPicture, isFound: boolean) {
    const { sprite, target } = items.get(picture)!
    const isSelected = picture === search.selectedPicture
    target.isSelected = isSelected
    target.isDisabled = isFound
    void room.animate(sprite, { alpha: isFound ? 0 : 1, rotation: isSelected ? 0.12 : 0, duration: 0.2 })
  }
}

/** Shows the result. From there, the child returns to the learning room to play again, or to the first room. */
function showVictory(game: Game) {
  game.showResult({ value: 'victory', again: () => goBack(game), menu() {
    goBack(game)
    game.closeRoom()
  } })
}
