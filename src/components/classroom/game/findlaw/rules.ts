/** 找规律 (find the rule): a row follows a rule, but one entry is missing. The child selects the missing entry. */
import { pickRandomItems, shuffle } from '@/utils/random'

export type QuestionType = 'numbers' | 'graphics' | 'image'

export interface PatternQuestion {
  /** The complete row, including the missing entry. */
  row: readonly string[]
  /** The index of the missing entry. */
  blankIndex: number
  /** The missing entry and some wrong entries. */
  options: readonly string[]
}

function createNumberQuestion(row: string, blankIndex: number, wrongOptions: string): PatternQuestion {
  const entries = row.split(' ')
  return { row: entries, blankIndex, options: [entries[blankIndex]!, ...wrongOptions.split(' ')] }
}

/**
 * Creates a question with shapes. Each letter stands for one picture of the set: 'a' of set 1 is the picture "1-a".
 * The pictures of a set follow a rule if they are in alphabetical order.
 */
function createShapeQuestion(pictureSet: number, blankIndex: number, row = 'abcd', options = row): PatternQuestion {
  const getPictureNames = (letters: string) => [...letters].map(letter => `${pictureSet}-${letter}`)
  return { row: getPictureNames(row), blankIndex, options: getPictureNames(options) }
}

/** Creates a question whose row shows the same five animals twice. The fourth entry of the row is missing. */
function createAnimalQuestion(animalNames: string, firstWrongIndex: number, secondWrongIndex: number): PatternQuestion {
  const animals = animalNames.split(' ')
  return { row: [...animals, ...animals], blankIndex: 3, options: [animals[firstWrongIndex]!, animals[3]!, animals[secondWrongIndex]!] }
}

export const questionsByType: Record<QuestionType, readonly PatternQuestion[]> = {
  numbers: [
    // The difference between neighbouring numbers is always the same.
    createNumberQuestion('2 4 6 8 10', 2, '5 7 9'),
    createNumberQuestion('5 10 15 20 25', 3, '18 22 24'),
    createNumberQuestion('1 4 7 10 13', 4, '11 12 14'),
    createNumberQuestion('20 16 12 8 4', 1, '14 15 18'),
    createNumberQuestion('30 25 20 15 10', 2, '18 21 22'),
    // The difference between neighbouring numbers grows.
    createNumberQuestion('1 2 4 7 11', 3, '5 6 8'),
    createNumberQuestion('3 5 9 15 23', 2, '7 8 11'),
    createNumberQuestion('100 102 105 109 114', 0, '98 99 101'),
    // Square numbers, square numbers minus 1, and square numbers plus 1.
    createNumberQuestion('1 4 9 16 25', 3, '12 14 18'),
    createNumberQuestion('0 3 8 15 24', 2, '6 7 10'),
    createNumberQuestion('2 5 10 17 26', 0, '1 3 4'),
    // Each number is the number before it times 2, or times 2 plus 1.
    createNumberQuestion('2 4 8 16 32', 4, '20 24 30'),
    createNumberQuestion('1 3 7 15 31', 3, '11 13 14'),
    // Each number is the sum of the two numbers before it.
    createNumberQuestion('2 3 5 8 13', 1, '1 4 6'),
  ],
  graphics: [
    createShapeQuestion(1, 3),
    createShapeQuestion(2, 2),
    createShapeQuestion(3, 1),
    createShapeQuestion(4, 2),
    createShapeQuestion(5, 0),
    createShapeQuestion(6, 3),
    createShapeQuestion(7, 1),
    createShapeQuestion(8, 2),
    createShapeQuestion(9, 0),
    createShapeQuestion(10, 1),
    createShapeQuestion(10, 2, 'bcde', 'acde'),
  ],
  image: [
    createAnimalQuestion('cat dog pig duck frog', 1, 4),
    createAnimalQuestion('monkey mouse rabbit snake tortoise', 0, 2),
    createAnimalQuestion('chicken cat crocodile rabbit dog', 2, 0),
    createAnimalQuestion('frog duck monkey chicken mouse', 4, 1),
  ],
}

/** Returns three different random questions with their options in random order. */
export function pickRandomQuestions(questionType: QuestionType): PatternQuestion[] {
  return pickRandomItems(questionsByType[questionType], 3).map(question => ({ ...question, options: shuffle(question.options) }))
}

export const isRightOption = ({ row, blankIndex }: PatternQuestion, option: string): boolean => option === row[blankIndex]
