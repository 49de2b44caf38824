import type { Game, GameResult } from '../shared/game'
import type { Card, CardFace, Level } from './rules'
import { useTimeAndLives } from '@/composables/useTimeAndLives'
import { formatMinutesAndSeconds } from '../shared/formatTime'
import { getGridCell } from '../shared/grid'
import { cardBackPicturePath, CardView, getCardFacePicturePath } from './cardView'
import { cardRoom, homeRoom } from './rooms'
import { areAllCardsFound, dealCards, levels, markAsFoundOrTurnDown, turnCardUp } from './rules'

export async function startGame(game: Game): Promise<void> {
  await game.loadPictures('flop/img/a0.json', homeRoom.background, cardRoom.background, cardBackPicturePath)

  let secondFace: CardFace = 'picture'
  const playGong = () => void game.audio.sound('gong')
  const { room: home, items } = game.openRoom(homeRoom, {
    close: game.closeGame,
    music: playGong,
    picture: () => selectSecondFace('picture'),
    word: () => selectSecondFace('word'),
    sound: () => selectSecondFace('sound'),
    primary: () => startLevel('primary'),
    intermediate: () => startLevel('intermediate'),
    advanced: () => startLevel('advanced'),
  })
  selectSecondFace(secondFace)

  function selectSecondFace(face: CardFace) {
    playGong()
    secondFace = face
    home.selectItem([items.picture, items.word, items.sound], items[face])
  }

  async function startLevel(level: Level) {
    playGong()
    const { room } = game.openRoom(cardRoom, { close: () => game.closeRoom(), music: playGong })
    const { life } = room
    const playAgain = () => {
      game.closeRoom()
      void startLevel(level)
    }
    const showResult = (value: GameResult['value']) => game.showResult({ value, again: playAgain, menu: () => game.closeRoom() })

    const { seconds } = levels[level]
    // Wait one more second after 00:00, so that the child can still turn the last card.
    const round = useTimeAndLives(life, { getTimeLimit: () => seconds, onEnd: () => life.runAfter(1000, () => showResult('fail')) })
    room.getTimerText = () => round.elapsedSeconds.value ? formatMinutesAndSeconds(seconds - round.elapsedSeconds.value) : ''

    const cards = dealCards(level, secondFace)
    await game.loadPictures(...cards.map(getCardFacePicturePath))
    if (secondFace === 'sound')
      await game.loadSounds(cards.map(({ animal }) => animal))
    const cardViews = new Map(cards.map((card, index) => [card, new CardView(room, game, card, getGridCell(index, levels[level], 500 / 375), () => tapCard(card))]))
    round.startClock()

    /** True while a card is turning or two cards are compared. All taps are ignored then. */
    let isBusy = false

    async function tapCard(card: Card) {
      if (isBusy)
        return
      if (card.face === 'sound')
        void game.audio.sound(card.animal)
      if (card.state !== 'down')
        return
      isBusy = true
      const firstCard = turnCardUp(cards, card)
      await cardViews.get(card)!.animateTurn()
      if (firstCard) {
        const bothViews = [cardViews.get(card)!, cardViews.get(firstCard)!]
        if (markAsFoundOrTurnDown(card, firstCard))
          bothViews.forEach(view => view.animateRemoval())
        await life.wait(100)
        if (areAllCardsFound(cards)) {
          round.stopClock()
          showResult('victory')
        }
        else if (card.state === 'down') {
          await Promise.all(bothViews.map(view => view.animateTurn()))
        }
      }
      isBusy = false
    }
  }
}
