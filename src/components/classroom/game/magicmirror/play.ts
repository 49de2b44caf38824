import type { Game } from '../kit/game'
import type { RoomPlan } from '../kit/plan'
import type { Level } from './rules'
import { areaOf } from '../kit/reach'
import { choiceRoom, homeRoom, hung, pair, pairRoom } from './rooms'
import { Search } from './rules'

export async function play(game: Game): Promise<void> {
  await game.load(game.life, 'magicmirror/img/a0.json', 'magicmirror/img/scenes.jpg.json', homeRoom.ground, pairRoom.ground)
  const sceneNames = game.series('scene_')
  const playGong = () => void game.audio.sound('gong')
  const cornerButtonHandlers = {
    music: playGong,
    back() {
      playGong()
      game.leave()
    },
    close() {
      playGong()
      game.close()
    },
  }
  game.open(homeRoom, {
    primary: () => openSceneList('primary'),
    intermediate: () => openSceneList('intermediate'),
    advanced: () => openSceneList('advanced'),
    close: game.close,
  })

  function openSceneList(level: Level) {
    playGong()
    const sceneHandlers = sceneNames.map(sceneName => [sceneName, () => {
      game.leave()
      void startSearch(sceneName, level)
    }])
    const items: RoomPlan['things'] = { ...choiceRoom.things, ...hung(sceneNames) }
    game.open({ ...choiceRoom, things: items }, { ...Object.fromEntries(sceneHandlers), ...cornerButtonHandlers })
  }

  /** Shows the same scene on the left and on the right. The right picture has some differences. */
  async function startSearch(sceneName: string, level: Level) {
    void game.audio.sound('burii')
    const { room } = game.open(pairRoom, cornerButtonHandlers)
    room.show(game.picture(`count_${level}`), 960, 1010)

    const path = `magicmirror/gamescene/${sceneName}`
    await game.load(room.life, `${path}_origin.jpg`, `${path}_diff.jpg.json`)
    const halfSize = pair.side / 2
    for (const left of [pair.left, pair.right])
      room.show(game.picture(`${path}_origin.jpg`), left + halfSize, pair.top + halfSize)

    const search = new Search(game.series(`${path}_place`), level)
    for (const difference of search.left) {
      const texture = game.picture(difference)
      const { x, y, width, height } = texture.frame
      const sprite = room.show(texture, pair.right + x + width / 2, pair.top + y + height / 2)
      const target = room.touch(sprite, '不同的地方', (position) => {
        if (!search.find(difference))
          return
        target.off = true
        void room.move(sprite, { alpha: 0, duration: 0.5 })
        room.appear(room.show(game.picture('found'), position.x, position.y))
        void room.burst(game.picture('spark'), position)
        void game.audio.sound('yes')
        if (!search.isWon)
          return
        game.finish({ value: 'victory', menu: cornerButtonHandlers.back, again() {
          game.leave()
          void startSearch(sceneName, level)
        } })
      })
      target.secret = true
      // Only taps on the changed shape count, not taps beside the shape in the same rectangle.
      const outline = game.outline(difference).map(([x, y]) => ({ x: pair.right + x, y: pair.top + y }))
      Object.assign(target, areaOf(outline), { outline })
    }
  }
}
