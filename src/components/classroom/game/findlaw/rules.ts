/** 找规律: what is missing in a row that follows a rule? */
import { sample, shuffle } from '@/utils/random'

export type Kind = 'numbers' | 'graphics' | 'image'

export interface Question {
  /** The whole row. */
  row: readonly string[]
  /** Which of it is left out, counted from 0. */
  blank: number
  /** What is missing, and what isn't. */
  options: readonly string[]
}

function numbers(row: string, blank: number, others: string): Question {
  const entries = row.split(' ')
  return { row: entries, blank, options: [entries[blank]!, ...others.split(' ')] }
}

/** Pictures are named by their set and their letter, which follows the rule. */
function forms(set: number, blank: number, row = 'abcd', options = row): Question {
  const names = (letters: string) => [...letters].map(letter => `${set}-${letter}`)
  return { row: names(row), blank, options: names(options) }
}

/** Five animals, and the same again; the second place of the options is what is missing. */
function animals(pattern: string, first: number, second: number): Question {
  const five = pattern.split(' ')
  return { row: [...five, ...five], blank: 3, options: [five[first]!, five[3]!, five[second]!] }
}

export const banks: Record<Kind, readonly Question[]> = {
  numbers: [
    // As much more, or less, each time.
    numbers('2 4 6 8 10', 2, '5 7 9'),
    numbers('5 10 15 20 25', 3, '18 22 24'),
    numbers('1 4 7 10 13', 4, '11 12 14'),
    numbers('20 16 12 8 4', 1, '14 15 18'),
    numbers('30 25 20 15 10', 2, '18 21 22'),
    // A little more each time.
    numbers('1 2 4 7 11', 3, '5 6 8'),
    numbers('3 5 9 15 23', 2, '7 8 11'),
    numbers('100 102 105 109 114', 0, '98 99 101'),
    // Squares, one less, one more.
    numbers('1 4 9 16 25', 3, '12 14 18'),
    numbers('0 3 8 15 24', 2, '6 7 10'),
    numbers('2 5 10 17 26', 0, '1 3 4'),
    // Doubled; doubled and one more.
    numbers('2 4 8 16 32', 4, '20 24 30'),
    numbers('1 3 7 15 31', 3, '11 13 14'),
    // The two before it together.
    numbers('2 3 5 8 13', 1, '1 4 6'),
  ],
  graphics: [
    forms(1, 3),
    forms(2, 2),
    forms(3, 1),
    forms(4, 2),
    forms(5, 0),
    forms(6, 3),
    forms(7, 1),
    forms(8, 2),
    forms(9, 0),
    forms(10, 1),
    forms(10, 2, 'bcde', 'acde'),
  ],
  image: [
    animals('cat dog pig duck frog', 1, 4),
    animals('monkey mouse rabbit snake tortoise', 0, 2),
    animals('chicken cat crocodile rabbit dog', 2, 0),
    animals('frog duck monkey chicken mouse', 4, 1),
  ],
}

/** Three questions, each with its options in disorder. */
export function drawQuiz(kind: Kind): Question[] {
  return sample(banks[kind], 3).map(question => ({ ...question, options: shuffle(question.options) }))
}

export const isRight = ({ row, blank }: Question, option: string) => option === row[blank]
