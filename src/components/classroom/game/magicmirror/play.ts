import type { Game } from '../shared/game'
import type { RoomLayout } from '../shared/roomLayout'
import type { Level } from './rules'
import { getBoundingBox } from '../shared/tapTargetSize'
import { createSceneButtonLayouts, homeRoom, pictureLayout, sceneListRoom, searchRoom } from './rooms'
import { DifferenceSearch } from './rules'

export async function startGame(game: Game): Promise<void> {
  await game.loadPictures('magicmirror/img/a0.json', 'magicmirror/img/scenes.jpg.json', homeRoom.background, searchRoom.background)
  const sceneNames = game.files.findPictureNames('scene_')
  const playGong = () => void game.audio.sound('gong')
  const cornerButtonHandlers = {
    music: playGong,
    back() {
      playGong()
      game.closeRoom()
    },
    close() {
      playGong()
      game.closeGame()
    },
  }
  game.openRoom(homeRoom, {
    primary: () => openSceneList('primary'),
    intermediate: () => openSceneList('intermediate'),
    advanced: () => openSceneList('advanced'),
    close: game.closeGame,
  })

  function openSceneList(level: Level) {
    playGong()
    const sceneHandlers = sceneNames.map(sceneName => [sceneName, () => {
      game.closeRoom()
      void startSearch(sceneName, level)
    }])
    const items: RoomLayout['items'] = { ...sceneListRoom.items, ...createSceneButtonLayouts(sceneNames) }
    game.openRoom({ ...sceneListRoom, items }, { ...Object.fromEntries(sceneHandlers), ...cornerButtonHandlers })
  }

  /** Shows the same scene on the left and on the right. The right picture has some differences. */
  async function startSearch(sceneName: string, level: Level) {
    void game.audio.sound('burii')
    const { room } = game.openRoom(searchRoom, cornerButtonHandlers)
    room.addPicture(game.getPicture(`count_${level}`), 960, 1010)

    const path = `magicmirror/gamescene/${sceneName}`
    await game.loadPictures(`${path}_origin.jpg`, `${path}_diff.jpg.json`)
    const halfSize = pictureLayout.size / 2
    for (const left of [pictureLayout.left, pictureLayout.right])
      room.addPicture(game.getPicture(`${path}_origin.jpg`), left + halfSize, pictureLayout.top + halfSize)

    const search = new DifferenceSearch(game.files.findPictureNames(`${path}_place`), level)
    for (const difference of search.remainingDifferences) {
      const texture = game.getPicture(difference)
      const { x, y, width, height } = texture.frame
      const sprite = room.addPicture(texture, pictureLayout.right + x + width / 2, pictureLayout.top + y + height / 2)
      const target = room.addTapTarget(sprite, '不同的地方', (position) => {
        if (!search.markAsFound(difference))
          return
        target.isDisabled = true
        void room.animate(sprite, { alpha: 0, duration: 0.5 })
        room.popIn(room.addPicture(game.getPicture('found'), position.x, position.y))
        void room.showSparks(game.getPicture('spark'), position)
        void game.audio.sound('yes')
        if (!search.areAllDifferencesFound)
          return
        game.showResult({ value: 'victory', menu: cornerButtonHandlers.back, again() {
          game.closeRoom()
          void startSearch(sceneName, level)
        } })
      })
      target.isSecret = true
      // Only taps on the changed shape count, not taps beside the shape in the same rectangle.
      const outline = game.files.getOutline(difference).map(([x, y]) => ({ x: pictureLayout.right + x, y: pictureLayout.top + y }))
      Object.assign(target, getBoundingBox(outline), { outline })
    }
  }
}
