import type { Score } from './score'
import { bass, drum, flute, marimba, musicBox, pad, piano, pluckedString, shaker, whistle, woodblock, zither } from './instruments'

/** Background music of the games. Each piece can be repeated without a gap, because a game has no fixed length. */
export const musicScores: Record<string, Score> = {
  /** Cheerful, at walking speed. */
  game_bgm1: {
    secondsPerBar: 2.07,
    chords: 'C | G | Am | F | C | G | F G | C | F | C | Dm | G | Em | Am | Dm G | C',
    parts: [
      {
        instrument: marimba,
        volume: 0.5,
        melody: `e5 - g5 - a5 g5 e5 - | d5 - g5 - b4 - d5 - | c5 - e5 - a5 g5 e5 - | f5 - - e5 d5 c5 a4 -
          | c5 - e5 - g5 - e5 - | d5 - e5 d5 b4 - g4 - | a4 c5 f5 - g5 f5 d5 - | e5 - c5 - c5 - . .
          | a5 - - g5 f5 - a5 - | g5 - - e5 c5 - e5 - | f5 - e5 d5 a4 - d5 - | b4 - d5 - g5 - - -
          | g5 - - b5 g5 - e5 - | a5 - - g5 e5 - c5 - | d5 - f5 a5 g5 - b4 - | c5 - - - . . c5 d5`,
      },
      { instrument: pluckedString, volume: 0.13, chordPattern: '. . 1+3+5 . . . 1+3+5 1+3+5', lowestNote: 'e4' },
      { instrument: bass, volume: 0.34, chordPattern: '1 - - . 5 - - .', lowestNote: 'e2' },
      { instrument: shaker, volume: 0.5, chordPattern: 'x x x x x x x x', lowestNote: 'f8' },
      { instrument: drum, volume: 0.3, chordPattern: 'x . . . x . . .', lowestNote: 'c2' },
    ],
  },
  /** Calm music box for puzzle games. */
  game_bgm2: {
    secondsPerBar: 1.74,
    beatsPerBar: 3,
    chords: 'D | Bm | G | A | D | Bm | Em | A | G | D | Em | Bm | G | A | D | A',
    parts: [
      {
        instrument: musicBox,
        volume: 0.4,
        melody: `f#5 - a5 - f#5 - | d5 - f#5 - b4 - | b4 - d5 - g5 - | e5 - c#5 - a4 -
          | f#5 - a5 - d6 - | b5 - a5 - f#5 - | g5 - e5 - b4 - | c#5 - e5 - a5 -
          | b5 - a5 g5 d5 - | a5 - f#5 - d5 - | g5 - f#5 e5 b4 - | d5 - - - f#5 -
          | b4 - d5 - g5 - | a5 g5 e5 - c#5 - | d5 - - - - - | . . a4 - c#5 e5`,
      },
      { instrument: piano, volume: 0.13, chordPattern: '. 3+5 3+5', lowestNote: 'a3' },
      { instrument: bass, volume: 0.3, chordPattern: '1 - -', lowestNote: 'e2' },
      { instrument: woodblock, volume: 0.07, chordPattern: '. . x . x .', lowestNote: 'a5' },
    ],
  },
  /** A whistled melody with a skipping rhythm. */
  game_bgm3: {
    secondsPerBar: 1.86,
    swing: 0.64,
    chords: 'F | F | Bb | F | Gm | C | F | C | Dm | Am | Bb | F | Gm | C | F | F',
    parts: [
      {
        instrument: whistle,
        volume: 0.26,
        melody: `c5 - f5 g5 a5 - f5 - | a5 - g5 f5 c5 - . . | d5 - f5 g5 bb5 - f5 - | a5 - g5 f5 c5 - . .
          | bb4 - d5 f5 g5 - d5 - | e5 - g5 - c6 - bb5 - | a5 - f5 g5 a5 - c5 - | e5 - d5 - c5 - . .
          | f5 - a5 - d6 - a5 - | c6 - a5 - e5 - . . | d5 - f5 - bb5 - f5 - | a5 - c6 a5 f5 - . .
          | g5 - bb5 - a5 g5 d5 - | e5 - g5 - bb5 g5 e5 - | f5 - a5 g5 f5 - c5 - | f5 - - . . . . .`,
      },
      { instrument: pluckedString, volume: 0.1, chordPattern: '. . 1+3+5 . . . 1+3+5 .', lowestNote: 'f4' },
      { instrument: bass, volume: 0.3, chordPattern: '1 - . . 5 - . .', lowestNote: 'e2' },
      { instrument: shaker, volume: 0.5, chordPattern: '. . x . . . x x', lowestNote: 'f8' },
      { instrument: woodblock, volume: 0.07, chordPattern: '. . . . . . . x | . . . x . . x .', lowestNote: 'e5' },
    ],
  },
  /** Calm, for games in which the child looks for something in a picture. */
  game_bgm4: {
    secondsPerBar: 2.85,
    chords: 'G | Em7 | Cmaj7 | D | G | Bm7 | C | D | Em7 | Bm7 | C | D',
    parts: [
      {
        instrument: piano,
        volume: 0.36,
        melody: `b4 - - - d5 - g5 - | g5 - - - e5 - d5 - | e5 - - - g5 - b5 - | a5 - - - - - . .
          | b5 - - - a5 - g5 - | f#5 - - - d5 - b4 - | e5 - - - d5 - c5 - | d5 - - - - - . .
          | g5 - - - e5 - b4 - | d5 - - - f#5 - a5 - | g5 - - - e5 - c5 - | a4 - - - d5 - - -`,
      },
      { instrument: pad, volume: 0.12, chordPattern: '1+3+5 - - -', lowestNote: 'g3' },
      { instrument: piano, volume: 0.12, chordPattern: '. 1 3 5 . 5 3 1', lowestNote: 'd4' },
      { instrument: bass, volume: 0.3, chordPattern: '1 - - - 1 - - -', lowestNote: 'e2' },
    ],
  },
  /** Calm Chinese music: flute and zither, in a scale of five notes. */
  game_bgm5: {
    secondsPerBar: 2.5,
    chords: 'D | D | Bm | Asus | Bm | Bm | Esus | Asus | D | Bm | Asus | D',
    parts: [
      {
        instrument: flute,
        volume: 0.3,
        melody: `a5 - - b5 a5 - f#5 - | e5 - f#5 - d5 - - - | b4 - d5 - e5 f#5 a5 - | e5 - - - - - . .
          | b5 - - a5 f#5 - a5 - | f#5 - e5 - d5 - b4 - | a4 - b4 d5 e5 - f#5 - | e5 - - - - - . .
          | f#5 - a5 - b5 - a5 - | b5 - d6 - b5 a5 f#5 - | e5 - f#5 e5 d5 - b4 - | d5 - - - - - . .`,
      },
      { instrument: zither, volume: 0.15, chordPattern: '1 5 8 3 5 3 8 5', lowestNote: 'd4' },
      { instrument: bass, volume: 0.3, chordPattern: '1 - - - 5 - - -', lowestNote: 'e2' },
      { instrument: woodblock, volume: 0.06, chordPattern: '. . x . . . x .', lowestNote: 'd5' },
      { instrument: drum, volume: 0.2, chordPattern: 'x . . . . . . .', lowestNote: 'd2' },
    ],
  },
  /** Quiet and mysterious. */
  game_bgm6: {
    secondsPerBar: 2,
    chords: 'Am | Am | Dm | E7 | Am | C | Dm E7 | Am | F | C | Dm | Am | F | G | E7 | E7',
    parts: [
      {
        instrument: pluckedString,
        volume: 0.4,
        melody: `a4 . c5 . e5 . c5 . | b4 . c5 b4 a4 . e4 . | d5 . f5 . a5 . f5 . | e5 . g#4 . b4 . . .
          | a4 . c5 . e5 . a5 . | g5 . e5 . c5 . e5 . | f5 . d5 . e5 . g#4 . | a4 - - . . . . .
          | a5 - - g5 f5 - c5 - | g5 - - f5 e5 - c5 - | f5 - - e5 d5 - a4 - | c5 - b4 - a4 - . .
          | a5 - f5 - c5 - f5 - | b5 - g5 - d5 - g5 - | g#5 - e5 - b4 - e5 - | d5 . b4 . g#4 . e4 .`,
      },
      { instrument: marimba, volume: 0.16, chordPattern: '. . 1+3+5 . . . 1+3+5 .', lowestNote: 'a3' },
      { instrument: bass, volume: 0.36, chordPattern: '1 . . . 1 . 1 .', lowestNote: 'e2' },
      { instrument: woodblock, volume: 0.08, chordPattern: '. . x . . x x .', lowestNote: 'a5' },
      { instrument: shaker, volume: 0.5, chordPattern: 'x . x . x . x .', lowestNote: 'f8' },
    ],
  },
}
