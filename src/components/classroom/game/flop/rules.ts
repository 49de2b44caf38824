/** 翻翻乐 (pairs game): the child turns cards and must find the two cards of each animal before the time is up. */
import { pickRandomItems, shuffle } from '@/utils/random'

/** The Chinese names are written on the cards. The English names are also the names of the pictures and sounds. */
export const animalNames = {
  cat: '猫',
  chicken: '鸡',
  crocodile: '鳄鱼',
  dog: '狗',
  duck: '鸭子',
  frog: '青蛙',
  monkey: '猴子',
  mouse: '老鼠',
  pig: '猪',
  rabbit: '兔子',
  snake: '蛇',
  tortoise: '乌龟',
}
export type Animal = keyof typeof animalNames

export const levels = {
  primary: { pairs: 4, seconds: 60, perRow: 4, left: 280, top: 118 },
  intermediate: { pairs: 9, seconds: 90, perRow: 6, left: 200, top: 80 },
  advanced: { pairs: 12, seconds: 150, perRow: 8, left: 60, top: 130 },
}
export type Level = keyof typeof levels

/** What a card shows: a picture of the animal, its written name, or a loudspeaker that plays its name. */
export type CardFace = 'picture' | 'word' | 'sound'

export interface Card {
  readonly animal: Animal
  readonly face: CardFace
  state: 'down' | 'up' | 'found'
}

/** Returns shuffled cards, two for each animal. One of them shows a picture, and the other one shows `secondFace`. */
export function dealCards(level: Level, secondFace: CardFace): Card[] {
  const selectedAnimals = pickRandomItems(Object.keys(animalNames) as Animal[], levels[level].pairs)
  return shuffle(selectedAnimals.flatMap(animal => (['picture', secondFace] as const).map((face): Card => ({ animal, face, state: 'down' }))))
}

/** Turns a card face up. If another card is already face up, returns that card so that both can be compared. */
export function turnCardUp(allCards: readonly Card[], cardToTurn: Card): Card | undefined {
  const firstCard = allCards.find(({ state }) => state === 'up')
  cardToTurn.state = 'up'
  return firstCard
}

/** Returns whether two cards show the same animal. Marks them as found if they do, or else turns them face down. */
export function markAsFoundOrTurnDown(one: Card, other: Card): boolean {
  const isPair = one.animal === other.animal
  one.state = other.state = isPair ? 'found' : 'down'
  return isPair
}

export const areAllCardsFound = (cards: readonly Card[]): boolean => cards.every(({ state }) => state === 'found')
