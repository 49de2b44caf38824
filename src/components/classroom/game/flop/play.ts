import type { Game, Result } from '../kit/game'
import type { Card, Face, Level } from './rules'
import { useRound } from '@/composables/useRound'
import { clock } from '../kit/clock'
import { cell } from '../kit/grid'
import { cardRoom, homeRoom } from './rooms'
import { compare, deal, isWon, levels, turnUp } from './rules'
import { backPicture, facePicture, ShownCard } from './shownCard'

export async function play(game: Game) {
  await game.load(game.life, 'flop/img/a0.json', homeRoom.ground, cardRoom.ground, backPicture)

  let second: Face = 'picture'
  const gong = () => void game.audio.sound('gong')
  const { room: home, things } = game.open(homeRoom, {
    close: game.close,
    music: gong,
    picture: () => choose('picture'),
    word: () => choose('word'),
    sound: () => choose('sound'),
    primary: () => begin('primary'),
    intermediate: () => begin('intermediate'),
    advanced: () => begin('advanced'),
  })
  choose(second)

  function choose(face: Face) {
    gong()
    second = face
    home.choose([things.picture, things.word, things.sound], things[face])
  }

  async function begin(level: Level) {
    gong()
    const { room } = game.open(cardRoom, { close: () => game.leave(), music: gong })
    const { life } = room
    const again = () => {
      game.leave()
      void begin(level)
    }
    const finish = (value: Result['value']) => game.finish({ value, again, menu: () => game.leave() })

    const { seconds } = levels[level]
    // Who sees that no time is left may still turn the last card.
    const round = useRound(life, { seconds: () => seconds, over: () => life.after(1000, () => finish('fail')) })
    room.caption = () => round.passed.value ? clock(seconds - round.passed.value) : ''

    const cards = deal(level, second)
    await game.load(life, ...cards.map(facePicture))
    if (second === 'sound')
      await game.hear(life, cards.map(({ animal }) => animal))
    const shown = new Map(cards.map((card, at) => [card, new ShownCard(room, game, card, cell(at, levels[level], 500 / 375), () => tap(card))]))
    round.start()

    /** One attempt at a time. */
    let busy = false

    async function tap(card: Card) {
      if (busy)
        return
      if (card.face === 'sound')
        void game.audio.sound(card.animal)
      if (card.state !== 'down')
        return
      busy = true
      const other = turnUp(cards, card)
      await shown.get(card)!.turn()
      if (other) {
        const both = [shown.get(card)!, shown.get(other)!]
        if (compare(card, other))
          both.forEach(one => one.vanish())
        await life.wait(100)
        if (isWon(cards)) {
          round.stop()
          finish('victory')
        }
        else if (card.state === 'down') {
          await Promise.all(both.map(one => one.turn()))
        }
      }
      busy = false
    }
  }
}
