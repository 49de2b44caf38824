/** Numbers and the beads that count for them: in each of four worlds a child is given the one and finds the other. */
import type { Fields } from '@/forms/form'
import { listed, yesNo } from '@/forms/options'
import { shuffle } from '@/utils/random'
import { rndConfusionList, rndNum } from '@/utils/randomNumbers'
import { convertSound } from '@/utils/speech'

export type WorldName = 'ferriswheel' | 'findfriend' | 'shooting_games' | 'maze'

/** How often a child is asked before the game is won. */
export const questionCount = 11

/** Chosen once for all worlds. */
export interface Settings {
  /** Digits of a number. */
  min: number
  max: number
  /** The rate at which questions are read. */
  speed: number
  readTopicMode: 'join' | 'single'
  /** Of the rods that are read. */
  order: 'order' | 'reverse' | 'random'
  /** A question passes by instead of staying. */
  isFlicker: boolean
}

export const initial = (): Settings => ({ min: 3, max: 3, speed: 1, readTopicMode: 'join', order: 'order', isFlicker: false })

const lengths: Fields<Settings> = [
  { at: 'max', row: '最大位', kind: 'number', min: ({ min }) => min, max: 10 },
  { at: 'min', row: '最小位', kind: 'number', min: 1, max: 10 },
]
const speed: Fields<Settings> = [{ at: 'speed', row: '速度', kind: 'cycle', options: listed([0.8, '慢'], [1, '中'], [1.5, '快'], [2, '特快']) }]
const flicker: Fields<Settings> = [{ at: 'isFlicker', row: '闪现', kind: 'cycle', options: yesNo }]

export const fields: Record<WorldName, Fields<Settings>> = {
  ferriswheel: [...lengths, ...speed, { at: 'order', row: '读题顺序', kind: 'cycle', options: listed(['order', '从左至右'], ['reverse', '从右至左'], ['random', '随机']) }],
  findfriend: [...lengths, ...speed, { at: 'readTopicMode', row: '读题方式', kind: 'cycle', options: listed(['join', '连读'], ['single', '单读']) }],
  shooting_games: [...lengths, ...flicker],
  maze: [...lengths, ...flicker],
}

export interface Question {
  answer: string
  /** The answer and near misses. */
  choices: readonly string[]
}

export function drawQuestion({ min, max }: Settings, choices: number): Question {
  const answer = rndNum(max, min)
  return { answer, choices: shuffle([answer, ...rndConfusionList(answer, choices - 1)]) }
}

const places = ['个', '十', '百', '千', '万', '十万', '百万', '千万', '亿', '十亿']

/** A number as the beads of its rods, one phrase each. */
export function readRods(number: string, { order }: Settings): string[] {
  const phrases = Array.from(number, (digit, at) =>
    `${places[number.length - 1 - at]}位档，梁上${digit < '5' ? 0 : 1}颗珠，梁下${[0, 1, '两', 3, 4][Number(digit) % 5]}颗珠`)
  return { order: () => phrases, reverse: () => phrases.reverse(), random: () => shuffle(phrases) }[order]()
}

export const readNumber = (number: string, { readTopicMode }: Settings) => [convertSound(number, readTopicMode === 'single')]

/** What a monster has left after some hits, in percent. The first one hurts most. */
export const health = (hits: number) => hits ? Math.floor((questionCount - hits) / (questionCount + 1) * 100) : 100
