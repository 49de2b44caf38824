import type { Score } from './score'
import { bass, drum, flute, marimba, musicBox, pad, piano, shaker, string, whistle, woodblock, zither } from './instruments'

/** Background music of the games. Each piece can be repeated without a gap, because a game has no fixed length. */
export const music: Record<string, Score> = {
  /** Cheerful, at walking speed. */
  game_bgm1: {
    bar: 2.07,
    chords: 'C | G | Am | F | C | G | F G | C | F | C | Dm | G | Em | Am | Dm G | C',
    parts: [
      {
        by: marimba,
        loud: 0.5,
        line: `e5 - g5 - a5 g5 e5 - | d5 - g5 - b4 - d5 - | c5 - e5 - a5 g5 e5 - | f5 - - e5 d5 c5 a4 -
          | c5 - e5 - g5 - e5 - | d5 - e5 d5 b4 - g4 - | a4 c5 f5 - g5 f5 d5 - | e5 - c5 - c5 - . .
          | a5 - - g5 f5 - a5 - | g5 - - e5 c5 - e5 - | f5 - e5 d5 a4 - d5 - | b4 - d5 - g5 - - -
          | g5 - - b5 g5 - e5 - | a5 - - g5 e5 - c5 - | d5 - f5 a5 g5 - b4 - | c5 - - - . . c5 d5`,
      },
      { by: string, loud: 0.13, figure: '. . 1+3+5 . . . 1+3+5 1+3+5', from: 'e4' },
      { by: bass, loud: 0.34, figure: '1 - - . 5 - - .', from: 'e2' },
      { by: shaker, loud: 0.5, figure: 'x x x x x x x x', from: 'f8' },
      { by: drum, loud: 0.3, figure: 'x . . . x . . .', from: 'c2' },
    ],
  },
  /** Calm music box for puzzle games. */
  game_bgm2: {
    bar: 1.74,
    beats: 3,
    chords: 'D | Bm | G | A | D | Bm | Em | A | G | D | Em | Bm | G | A | D | A',
    parts: [
      {
        by: musicBox,
        loud: 0.4,
        line: `f#5 - a5 - f#5 - | d5 - f#5 - b4 - | b4 - d5 - g5 - | e5 - c#5 - a4 -
          | f#5 - a5 - d6 - | b5 - a5 - f#5 - | g5 - e5 - b4 - | c#5 - e5 - a5 -
          | b5 - a5 g5 d5 - | a5 - f#5 - d5 - | g5 - f#5 e5 b4 - | d5 - - - f#5 -
          | b4 - d5 - g5 - | a5 g5 e5 - c#5 - | d5 - - - - - | . . a4 - c#5 e5`,
      },
      { by: piano, loud: 0.13, figure: '. 3+5 3+5', from: 'a3' },
      { by: bass, loud: 0.3, figure: '1 - -', from: 'e2' },
      { by: woodblock, loud: 0.07, figure: '. . x . x .', from: 'a5' },
    ],
  },
  /** A whistled melody with a skipping rhythm. */
  game_bgm3: {
    bar: 1.86,
    skip: 0.64,
    chords: 'F | F | Bb | F | Gm | C | F | C | Dm | Am | Bb | F | Gm | C | F | F',
    parts: [
      {
        by: whistle,
        loud: 0.26,
        line: `c5 - f5 g5 a5 - f5 - | a5 - g5 f5 c5 - . . | d5 - f5 g5 bb5 - f5 - | a5 - g5 f5 c5 - . .
          | bb4 - d5 f5 g5 - d5 - | e5 - g5 - c6 - bb5 - | a5 - f5 g5 a5 - c5 - | e5 - d5 - c5 - . .
          | f5 - a5 - d6 - a5 - | c6 - a5 - e5 - . . | d5 - f5 - bb5 - f5 - | a5 - c6 a5 f5 - . .
          | g5 - bb5 - a5 g5 d5 - | e5 - g5 - bb5 g5 e5 - | f5 - a5 g5 f5 - c5 - | f5 - - . . . . .`,
      },
      { by: string, loud: 0.1, figure: '. . 1+3+5 . . . 1+3+5 .', from: 'f4' },
      { by: bass, loud: 0.3, figure: '1 - . . 5 - . .', from: 'e2' },
      { by: shaker, loud: 0.5, figure: '. . x . . . x x', from: 'f8' },
      { by: woodblock, loud: 0.07, figure: '. . . . . . . x | . . . x . . x .', from: 'e5' },
    ],
  },
  /** Calm, for games in which the child looks for something in a picture. */
  game_bgm4: {
    bar: 2.85,
    chords: 'G | Em7 | Cmaj7 | D | G | Bm7 | C | D | Em7 | Bm7 | C | D',
    parts: [
      {
        by: piano,
        loud: 0.36,
        line: `b4 - - - d5 - g5 - | g5 - - - e5 - d5 - | e5 - - - g5 - b5 - | a5 - - - - - . .
          | b5 - - - a5 - g5 - | f#5 - - - d5 - b4 - | e5 - - - d5 - c5 - | d5 - - - - - . .
          | g5 - - - e5 - b4 - | d5 - - - f#5 - a5 - | g5 - - - e5 - c5 - | a4 - - - d5 - - -`,
      },
      { by: pad, loud: 0.12, figure: '1+3+5 - - -', from: 'g3' },
      { by: piano, loud: 0.12, figure: '. 1 3 5 . 5 3 1', from: 'd4' },
      { by: bass, loud: 0.3, figure: '1 - - - 1 - - -', from: 'e2' },
    ],
  },
  /** Calm Chinese music: flute and zither, in a scale of five notes. */
  game_bgm5: {
    bar: 2.5,
    chords: 'D | D | Bm | Asus | Bm | Bm | Esus | Asus | D | Bm | Asus | D',
    parts: [
      {
        by: flute,
        loud: 0.3,
        line: `a5 - - b5 a5 - f#5 - | e5 - f#5 - d5 - - - | b4 - d5 - e5 f#5 a5 - | e5 - - - - - . .
          | b5 - - a5 f#5 - a5 - | f#5 - e5 - d5 - b4 - | a4 - b4 d5 e5 - f#5 - | e5 - - - - - . .
          | f#5 - a5 - b5 - a5 - | b5 - d6 - b5 a5 f#5 - | e5 - f#5 e5 d5 - b4 - | d5 - - - - - . .`,
      },
      { by: zither, loud: 0.15, figure: '1 5 8 3 5 3 8 5', from: 'd4' },
      { by: bass, loud: 0.3, figure: '1 - - - 5 - - -', from: 'e2' },
      { by: woodblock, loud: 0.06, figure: '. . x . . . x .', from: 'd5' },
      { by: drum, loud: 0.2, figure: 'x . . . . . . .', from: 'd2' },
    ],
  },
  /** Quiet and mysterious. */
  game_bgm6: {
    bar: 2,
    chords: 'Am | Am | Dm | E7 | Am | C | Dm E7 | Am | F | C | Dm | Am | F | G | E7 | E7',
    parts: [
      {
        by: string,
        loud: 0.4,
        line: `a4 . c5 . e5 . c5 . | b4 . c5 b4 a4 . e4 . | d5 . f5 . a5 . f5 . | e5 . g#4 . b4 . . .
          | a4 . c5 . e5 . a5 . | g5 . e5 . c5 . e5 . | f5 . d5 . e5 . g#4 . | a4 - - . . . . .
          | a5 - - g5 f5 - c5 - | g5 - - f5 e5 - c5 - | f5 - - e5 d5 - a4 - | c5 - b4 - a4 - . .
          | a5 - f5 - c5 - f5 - | b5 - g5 - d5 - g5 - | g#5 - e5 - b4 - e5 - | d5 . b4 . g#4 . e4 .`,
      },
      { by: marimba, loud: 0.16, figure: '. . 1+3+5 . . . 1+3+5 .', from: 'a3' },
      { by: bass, loud: 0.36, figure: '1 . . . 1 . 1 .', from: 'e2' },
      { by: woodblock, loud: 0.08, figure: '. . x . . x x .', from: 'a5' },
      { by: shaker, loud: 0.5, figure: 'x . x . x . x .', from: 'f8' },
    ],
  },
}
