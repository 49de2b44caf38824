/** 翻翻乐: find the two cards of each animal before the time is over. */
import { sample, shuffle } from '@/utils/random'

/** The written names are on the cards; the names here are those of pictures and sounds. */
export const animals = {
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
export type Animal = keyof typeof animals

export const levels = {
  primary: { pairs: 4, seconds: 60, perRow: 4, left: 280, top: 118 },
  intermediate: { pairs: 9, seconds: 90, perRow: 6, left: 200, top: 80 },
  advanced: { pairs: 12, seconds: 150, perRow: 8, left: 60, top: 130 },
}
export type Level = keyof typeof levels

/** How the second card of an animal shows it; the first is its picture. */
export type Face = 'picture' | 'word' | 'sound'

export interface Card {
  readonly animal: Animal
  readonly face: Face
  state: 'down' | 'up' | 'found'
}

export function deal(level: Level, second: Face): Card[] {
  const chosen = sample(Object.keys(animals) as Animal[], levels[level].pairs)
  return shuffle(chosen.flatMap(animal => (['picture', second] as const).map((face): Card => ({ animal, face, state: 'down' }))))
}

/** Turns a card up. The result is the one that it is to be compared with, if that is up already. */
export function turnUp(cards: readonly Card[], card: Card) {
  const other = cards.find(({ state }) => state === 'up')
  card.state = 'up'
  return other
}

/** Two cards that are up have been seen: they are found, or turned down again. */
export function compare(one: Card, other: Card) {
  const isPair = one.animal === other.animal
  one.state = other.state = isPair ? 'found' : 'down'
  return isPair
}

export const isWon = (cards: readonly Card[]) => cards.every(({ state }) => state === 'found')
