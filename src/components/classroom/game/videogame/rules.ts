/**
 * 数字乐园 (number park): four mini-games about numbers on the abacus. The child hears or sees a number, and finds the
 * same number in another form: as beads or as digits. This module has the questions and settings of all mini-games.
 */
import type { Fields } from '@/forms/fieldTypes'
import { createOptions, yesNoOptions } from '@/forms/options'
import { shuffle } from '@/utils/random'
import { rndConfusionList, rndNum } from '@/utils/randomNumbers'
import { convertSound } from '@/utils/spokenNumbers'

export type MiniGameName = 'ferriswheel' | 'findfriend' | 'shooting_games' | 'maze'

/** The child wins a mini-game after this number of right answers. */
export const questionCount = 11

/** The settings that the child chooses. All four mini-games share them. */
export interface MiniGameSettings {
  /** The smallest number of digits. */
  min: number
  /** The largest number of digits. */
  max: number
  /** The speech rate of spoken questions. 1 is the normal rate. */
  speed: number
  /** Whether a number is spoken as a whole or digit by digit. */
  readTopicMode: 'join' | 'single'
  /** The order in which the rods of a number are described: from left to right, from right to left, or random. */
  order: 'order' | 'reverse' | 'random'
  /** If true, the number of a question is visible for only two seconds. Otherwise, it stays visible. */
  isFlicker: boolean
}

export const createDefaultSettings = (): MiniGameSettings => ({ min: 3, max: 3, speed: 1, readTopicMode: 'join', order: 'order', isFlicker: false })

const digitCountFields: Fields<MiniGameSettings> = [
  { path: 'max', row: '最大位', kind: 'number', min: ({ min }) => min, max: 10 },
  { path: 'min', row: '最小位', kind: 'number', min: 1, max: 10 },
]
const speedFields: Fields<MiniGameSettings> = [{ path: 'speed', row: '速度', kind: 'cycle', options: createOptions([0.8, '慢'], [1, '中'], [1.5, '快'], [2, '特快']) }]
const flickerFields: Fields<MiniGameSettings> = [{ path: 'isFlicker', row: '闪现', kind: 'cycle', options: yesNoOptions }]

export const settingsFields: Record<MiniGameName, Fields<MiniGameSettings>> = {
  ferriswheel: [...digitCountFields, ...speedFields, { path: 'order', row: '读题顺序', kind: 'cycle', options: createOptions(['order', '从左至右'], ['reverse', '从右至左'], ['random', '随机']) }],
  findfriend: [...digitCountFields, ...speedFields, { path: 'readTopicMode', row: '读题方式', kind: 'cycle', options: createOptions(['join', '连读'], ['single', '单读']) }],
  shooting_games: [...digitCountFields, ...flickerFields],
  maze: [...digitCountFields, ...flickerFields],
}

export interface NumberQuestion {
  answer: string
  /** The answer and similar wrong numbers, in random order. */
  choices: readonly string[]
}

export function createRandomQuestion({ min, max }: MiniGameSettings, choiceCount: number): NumberQuestion {
  const answer = rndNum(max, min)
  return { answer, choices: shuffle([answer, ...rndConfusionList(answer, choiceCount - 1)]) }
}

/** The names of the rods, from right to left. */
const rodNames = ['个', '十', '百', '千', '万', '十万', '百万', '千万', '亿', '十亿']

/** Describes the beads of a number for the speech output. Returns one phrase for each rod. */
export function createSpokenBeadPhrases(number: string, { order }: MiniGameSettings): string[] {
  const phrases = Array.from(number, (digit, index) =>
    `${rodNames[number.length - 1 - index]}位档，梁上${digit < '5' ? 0 : 1}颗珠，梁下${[0, 1, '两', 3, 4][Number(digit) % 5]}颗珠`)
  return { order: () => phrases, reverse: () => phrases.reverse(), random: () => shuffle(phrases) }[order]()
}

/** Returns the text that is spoken for a number, as a list with one entry. */
export const createSpokenNumberPhrases = (number: string, { readTopicMode }: MiniGameSettings): string[] => [convertSound(number, readTopicMode === 'single')]

/** Returns the monster's remaining health in percent. The first hit takes twice as much health as each later hit. */
export const calculateMonsterHealthPercent = (hitCount: number): number => hitCount ? Math.floor((questionCount - hitCount) / (questionCount + 1) * 100) : 100
