import type { Game } from '../shared/game'
import type { Position, Room, RoomItem } from '../shared/room'
import type { RoomLayout } from '../shared/roomLayout'
import type { Level } from './rules'
import { getBoundingBox } from '../shared/tapTargetSize'
import { createSceneButtonLayouts, homeRoom, pictureLayout, sceneListRoom, searchRoom } from './rooms'
import { DifferenceSearch } from './rules'

export async function startGame(game: Game): Promise<void> {
  await game.loadPictures('magicmirror/img/a0.json', 'magicmirror/img/scenes.jpg.json', homeRoom.background, searchRoom.background)
  game.openRoom(homeRoom, {
    primary: () => openSceneList(game, 'primary'),
    intermediate: () => openSceneList(game, 'intermediate'),
    advanced: () => openSceneList(game, 'advanced'),
    close: game.closeGame,
  })
}

function goBack(game: Game) {
  game.playGong()
  game.closeRoom()
}

function createCornerButtonHandlers(game: Game) {
  return {
    back: () => goBack(game),
    music: game.playGong,
    close() {
      game.playGong()
      game.closeGame()
    },
  }
}

/** Opens the room in which the child selects a scene. */
function openSceneList(game: Game, level: Level) {
  game.playGong()
  const sceneNames = game.files.findPictureNames('scene_')
  const items: RoomLayout['items'] = { ...sceneListRoom.items, ...createSceneButtonLayouts(sceneNames) }
  const sceneHandlers = sceneNames.map(sceneName => [sceneName, () => {
    game.closeRoom()
    void startSearch(game, sceneName, level)
  }])
  game.openRoom({ ...sceneListRoom, items }, { ...Object.fromEntries(sceneHandlers), ...createCornerButtonHandlers(game) })
}

/** Shows the same scene on the left and on the right. The right picture has differences that the child must find. */
async function startSearch(game: Game, sceneName: string, level: Level) {
  void game.audio.sound('burii')
  const { room } = game.openRoom(searchRoom, createCornerButtonHandlers(game))
  room.addPicture(game.getPicture(`count_${level}`), 960, 1010)

  const path = `magicmirror/gamescene/${sceneName}`
  await game.loadPictures(`${path}_origin.jpg`, `${path}_diff.jpg.json`)
  const halfSize = pictureLayout.size / 2
  for (const left of [pictureLayout.left, pictureLayout.right])
    room.addPicture(game.getPicture(`${path}_origin.jpg`), left + halfSize, pictureLayout.top + halfSize)

  const search = new DifferenceSearch(game.files.findPictureNames(`${path}_place`), level)
  for (const difference of search.remainingDifferences) {
    const item = addDifference(game, room, difference, (position) => {
      if (!search.markAsFound(difference))
        return
      showAsFound(game, room, item, position)
      if (search.areAllDifferencesFound)
        showVictory()
    })
  }

  function showVictory() {
    game.showResult({ value: 'victory', menu: () => goBack(game), again() {
      game.closeRoom()
      void startSearch(game, sceneName, level)
    } })
  }
}

/** Adds a difference to the right picture, with an invisible tap target. `name` is the name of its picture. */
function addDifference(game: Game, room: Room, name: string, onTap: (position: Position) => void): Required<RoomItem> {
  const texture = game.getPicture(name)
  // The texture is cut out of a picture of the whole scene, so its frame is also its place in the scene.
  const { x, y, width, height } = texture.frame
  const { right: sceneLeft, top: sceneTop } = pictureLayout
  const sprite = room.addPicture(texture, sceneLeft + x + width / 2, sceneTop + y + height / 2)

  const target = room.addTapTarget(sprite, '不同的地方', onTap)
  target.isSecret = true
  // Only taps on the changed shape count, not taps beside the shape in the same rectangle.
  const outline = game.files.getOutline(name).map(([cornerX, cornerY]) => ({ x: sceneLeft + cornerX, y: sceneTop + cornerY }))
  target.outline = outline
  Object.assign(target, getBoundingBox(outline))
  return { sprite, target }
}

/** Removes a difference from the right picture, and marks the tapped position. */
function showAsFound(game: Game, room: Room, { sprite, target }: Required<RoomItem>, tappedPosition: Position) {
  target.isDisabled = true
  void room.animate(sprite, { alpha: 0, duration: 0.5 })
  const mark = room.addPicture(game.getPicture('found'), tappedPosition.x, tappedPosition.y)
  room.popIn(mark)
  void room.showSparks(game.getPicture('spark'), tappedPosition)
  void game.audio.sound('yes')
}
