import type { Game, GameResult } from '../shared/game'
import type { Room } from '../shared/room'
import type { Card, CardFace, Level } from './rules'
import { trackTimeAndLives } from '@/composables/trackTimeAndLives'
import { createAwaitableChoice } from '../shared/awaitableChoice'
import { formatMinutesAndSeconds } from '../shared/formatTime'
import { getGridCell } from '../shared/grid'
import { cardBackPicturePath, CardView, getCardFacePicturePath } from './cardView'
import { cardRoom, homeRoom } from './rooms'
import { areAllCardsFound, dealCards, levels, markAsFoundOrTurnDown, turnCardUp } from './rules'

export async function startGame(game: Game): Promise<void> {
  await game.loadPictures('flop/img/a0.json', homeRoom.background, cardRoom.background, cardBackPicturePath)

  let secondFace: CardFace = 'picture'
  const { room, items } = game.openRoom(homeRoom, {
    close: game.closeGame,
    music: game.playGong,
    picture: () => selectSecondFace('picture'),
    word: () => selectSecondFace('word'),
    sound: () => selectSecondFace('sound'),
    primary: () => startLevel(game, 'primary', secondFace),
    intermediate: () => startLevel(game, 'intermediate', secondFace),
    advanced: () => startLevel(game, 'advanced', secondFace),
  })
  selectSecondFace(secondFace)

  function selectSecondFace(face: CardFace) {
    game.playGong()
    secondFace = face
    room.selectItem([items.picture, items.word, items.sound], items[face])
  }
}

/** Opens the room with the cards. The child wins by finding all pairs before the time is up. */
async function startLevel(game: Game, level: Level, secondFace: CardFace) {
  game.playGong()
  const goBack = () => game.closeRoom()
  const { room } = game.openRoom(cardRoom, { close: goBack, music: game.playGong })
  const countdown = addCountdown(room, levels[level].seconds, () => showResult('fail'))

  const cards = dealCards(level, secondFace)
  await game.loadPictures(...cards.map(getCardFacePicturePath))
  if (secondFace === 'sound')
    await game.loadSounds(cards.map(({ animal }) => animal))

  const { choose, waitForChoice } = createAwaitableChoice<Card>()
  const cardViews = new Map<Card, CardView>()
  for (const [index, card] of cards.entries()) {
    const cell = getGridCell(index, levels[level], 500 / 375)
    cardViews.set(card, new CardView(room, game, card, cell, () => choose(card)))
  }
  countdown.startClock()

  while (!areAllCardsFound(cards)) {
    const card = await waitForChoice()
    // Before the check of the state, so that the child can hear the name again by tapping a face-up card.
    if (card.face === 'sound')
      void game.audio.sound(card.animal)
    if (card.state !== 'down')
      continue

    const firstCard = turnCardUp(cards, card)
    await cardViews.get(card)!.animateTurn()
    if (firstCard)
      await compareCards(room, cardViews.get(card)!, cardViews.get(firstCard)!)
  }
  countdown.stopClock()
  showResult('victory')

  function showResult(value: GameResult['value']) {
    game.showResult({ value, menu: goBack, again() {
      goBack()
      void startLevel(game, level, secondFace)
    } })
  }
}

/** Adds a countdown to the room. The caller starts and stops its clock. */
function addCountdown(room: Room, seconds: number, onTimeUp: () => void) {
  const countdown = trackTimeAndLives(room.life, {
    getTimeLimit: () => seconds,
    // Wait one more second after 00:00, so that the child can still turn the last card.
    onEnd: () => room.life.runAfter(1000, onTimeUp),
  })
  const { elapsedSeconds } = countdown
  room.getTimerText = () => elapsedSeconds.value ? formatMinutesAndSeconds(seconds - elapsedSeconds.value) : ''
  return countdown
}

/** Removes two face-up cards if they show the same animal, or else turns them face down again. */
async function compareCards(room: Room, one: CardView, other: CardView) {
  const isPair = markAsFoundOrTurnDown(one.card, other.card)
  if (isPair) {
    one.animateRemoval()
    other.animateRemoval()
  }
  await room.life.wait(100)
  if (!isPair)
    await Promise.all([one.animateTurn(), other.animateTurn()])
}
