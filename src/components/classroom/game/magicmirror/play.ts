import type { Game } from '../kit/game'
import type { RoomPlan } from '../kit/plan'
import type { Level } from './rules'
import { areaOf } from '../kit/reach'
import { choiceRoom, homeRoom, hung, pair, pairRoom } from './rooms'
import { Search } from './rules'

export async function play(game: Game) {
  await game.load(game.life, 'magicmirror/img/a0.json', 'magicmirror/img/scenes.jpg.json', homeRoom.ground, pairRoom.ground)
  const scenes = game.series('scene_')
  const gong = () => void game.audio.sound('gong')
  const signs = {
    music: gong,
    back() {
      gong()
      game.leave()
    },
    close() {
      gong()
      game.close()
    },
  }
  game.open(homeRoom, {
    primary: () => choose('primary'),
    intermediate: () => choose('intermediate'),
    advanced: () => choose('advanced'),
    close: game.close,
  })

  function choose(level: Level) {
    gong()
    const starts = scenes.map(scene => [scene, () => {
      game.leave()
      void compare(scene, level)
    }])
    const things: RoomPlan['things'] = { ...choiceRoom.things, ...hung(scenes) }
    game.open({ ...choiceRoom, things }, { ...Object.fromEntries(starts), ...signs })
  }

  /** Shows a scene twice, with differences on the right. */
  async function compare(scene: string, level: Level) {
    void game.audio.sound('burii')
    const { room } = game.open(pairRoom, signs)
    room.show(game.picture(`count_${level}`), 960, 1010)

    const path = `magicmirror/gamescene/${scene}`
    await game.load(room.life, `${path}_origin.jpg`, `${path}_diff.jpg.json`)
    const middle = pair.side / 2
    for (const left of [pair.left, pair.right])
      room.show(game.picture(`${path}_origin.jpg`), left + middle, pair.top + middle)

    const search = new Search(game.series(`${path}_place`), level)
    for (const place of search.left) {
      const changed = game.picture(place)
      const { x, y, width, height } = changed.frame
      const sprite = room.show(changed, pair.right + x + width / 2, pair.top + y + height / 2)
      const target = room.touch(sprite, '不同的地方', (at) => {
        if (!search.find(place))
          return
        target.off = true
        void room.move(sprite, { alpha: 0, duration: 0.5 })
        room.appear(room.show(game.picture('found'), at.x, at.y))
        void room.burst(game.picture('spark'), at)
        void game.audio.sound('yes')
        if (!search.isWon)
          return
        game.finish({ value: 'victory', menu: signs.back, again() {
          game.leave()
          void compare(scene, level)
        } })
      })
      target.secret = true
      // What differs takes the taps, not all of its place.
      const outline = game.outline(place).map(([x, y]) => ({ x: pair.right + x, y: pair.top + y }))
      Object.assign(target, areaOf(outline), { outline })
    }
  }
}
