import type { Game, Result } from '../kit/game'
import type { Card, Face, Level } from './rules'
import { useRound } from '@/composables/useRound'
import { clock } from '../kit/clock'
import { cell } from '../kit/grid'
import { cardRoom, homeRoom } from './rooms'
import { compare, deal, isWon, levels, turnUp } from './rules'
import { backPicture, facePicture, ShownCard } from './shownCard'

export async function play(game: Game): Promise<void> {
  await game.load(game.life, 'flop/img/a0.json', homeRoom.ground, cardRoom.ground, backPicture)

  let secondFace: Face = 'picture'
  const playGong = () => void game.audio.sound('gong')
  const { room: home, things } = game.open(homeRoom, {
    close: game.close,
    music: playGong,
    picture: () => selectSecondFace('picture'),
    word: () => selectSecondFace('word'),
    sound: () => selectSecondFace('sound'),
    primary: () => startLevel('primary'),
    intermediate: () => startLevel('intermediate'),
    advanced: () => startLevel('advanced'),
  })
  selectSecondFace(secondFace)

  function selectSecondFace(face: Face) {
    playGong()
    secondFace = face
    home.choose([things.picture, things.word, things.sound], things[face])
  }

  async function startLevel(level: Level) {
    playGong()
    const { room } = game.open(cardRoom, { close: () => game.leave(), music: playGong })
    const { life } = room
    const playAgain = () => {
      game.leave()
      void startLevel(level)
    }
    const showResult = (value: Result['value']) => game.finish({ value, again: playAgain, menu: () => game.leave() })

    const { seconds } = levels[level]
    // One more second after 00:00, so that the child can still turn the last card.
    const round = useRound(life, { seconds: () => seconds, over: () => life.after(1000, () => showResult('fail')) })
    room.caption = () => round.passed.value ? clock(seconds - round.passed.value) : ''

    const cards = deal(level, secondFace)
    await game.load(life, ...cards.map(facePicture))
    if (secondFace === 'sound')
      await game.hear(life, cards.map(({ animal }) => animal))
    const cardViews = new Map(cards.map((card, index) => [card, new ShownCard(room, game, card, cell(index, levels[level], 500 / 375), () => tapCard(card))]))
    round.start()

    /** While a card turns or two cards are compared, taps on other cards are ignored. */
    let isBusy = false

    async function tapCard(card: Card) {
      if (isBusy)
        return
      if (card.face === 'sound')
        void game.audio.sound(card.animal)
      if (card.state !== 'down')
        return
      isBusy = true
      const firstCard = turnUp(cards, card)
      await cardViews.get(card)!.turn()
      if (firstCard) {
        const bothViews = [cardViews.get(card)!, cardViews.get(firstCard)!]
        if (compare(card, firstCard))
          bothViews.forEach(view => view.vanish())
        await life.wait(100)
        if (isWon(cards)) {
          round.stop()
          showResult('victory')
        }
        else if (card.state === 'down') {
          await Promise.all(bothViews.map(view => view.turn()))
        }
      }
      isBusy = false
    }
  }
}
