import type { Instrument, Note } from './synth'

export interface Part {
  by: Instrument
  loud: number
  /**
   * Bars between "|", each of equally long steps: notes ("f#5", "c4+e4"), "-" to hold them, "." for a rest.
   * A figure goes on through all chords and names their tones instead ("1", "3", "5", and "8", which is
   * the first an octave higher), or "x" for what has no pitch to follow.
   */
  line?: string
  figure?: string
  /** The pitch of "x"; chord tones are put into the octave above it. */
  from?: string
}

export interface Score {
  /** Seconds of a bar. */
  bar: number
  /** One or more for each bar, between "|". */
  chords?: string
  parts: Part[]
  /** Where the middle of a beat lies; 0.5 is straight, 0.66 skips along. */
  skip?: number
  /** Beats in a bar. */
  beats?: number
}

const steps = { c: 0, d: 2, e: 4, f: 5, g: 7, a: 9, b: 11 }
/** The second and third tone above the first, in semitones. */
const chordTones: Record<string, number[]> = { '': [4, 7], 'm': [3, 7], '7': [4, 10], 'maj7': [4, 11], 'm7': [3, 10], 'sus': [5, 7] }

const semitone = (name: string) => steps[name[0]!.toLowerCase() as keyof typeof steps] + (name[1] === '#' ? 1 : name[1] === 'b' ? -1 : 0)
/** Semitones from the c below hearing, as a keyboard counts them. */
const key = (note: string) => semitone(note) + 12 * (Number(note.at(-1)) + 1)
const hertz = (key: number) => 440 * 2 ** ((key - 69) / 12)
const bars = (text: string) => text.split('|').map(bar => bar.trim().split(/\s+/))

function chordKeys(chord: string, figure: string, from: number) {
  const [, root, kind] = /^([A-G][#b]?)(.*)$/.exec(chord)!
  const tones = [0, ...chordTones[kind!]!]
  return figure.split('+').map((name) => {
    if (name === 'x')
      return from
    const tone = semitone(root!) + tones['1358'.indexOf(name) % 3]!
    return from + (((tone - from) % 12) + 12) % 12 + (name === '8' ? 12 : 0)
  })
}

/** The notes of a score and its length in seconds. */
export function read({ bar, chords = 'C', parts, skip = 0.5, beats = 4 }: Score): { notes: Note[], seconds: number } {
  const harmony = bars(chords)
  const count = Math.max(harmony.length, ...parts.map(({ line }) => line ? bars(line).length : 0))
  /** Seconds at a place in a bar, the beats' middles moved. */
  const seconds = (place: number) => {
    const beat = Math.floor(place * beats + 1e-9)
    const part = place * beats - beat
    return (beat + (part < 0.5 ? part * 2 * skip : skip + (part - 0.5) * 2 * (1 - skip))) * bar / beats
  }

  const notes = parts.flatMap(({ by, loud, line, figure, from = 'c4' }) => {
    const pattern = bars(line ?? figure!)
    return Array.from({ length: count }, (_, at) => {
      const tokens = pattern[at % pattern.length]!
      return tokens.flatMap((token, step): Note[] => {
        if (token === '-' || token === '.')
          return []
        const place = step / tokens.length
        const held = tokens.slice(step + 1).findIndex(next => next !== '-')
        const until = held < 0 ? 1 : (step + 1 + held) / tokens.length
        const inBar = harmony[at % harmony.length]!
        const keys = line ? token.split('+').map(key) : chordKeys(inBar[Math.floor(place * inBar.length)]!, token, key(from))
        // The first of a bar leads, the beats follow, what lies between is lighter.
        const weight = step === 0 ? 1 : (place * beats) % 1 < 1e-9 ? 0.88 : 0.76
        return keys.map(key => ({ by, at: at * bar + seconds(place), length: seconds(until) - seconds(place), pitch: hertz(key), loud: loud * weight }))
      })
    }).flat()
  })
  return { notes, seconds: count * bar }
}
