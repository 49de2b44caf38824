/** Converts a written score into notes that the synthesiser can play. */
import type { Instrument, Note } from './synth'

export interface ScorePart {
  instrument: Instrument
  volume: number
  /**
   * The notes of each bar. Bars are separated by "|", and all steps of a bar have the same length. A step is a note
   * ("f#5"), several notes ("c4+e4"), "-" (the previous note continues) or "." (a rest).
   */
  melody?: string
  /**
   * Used instead of `melody`: a short pattern that is repeated until the end of the score. Its steps are tones of the
   * current chord: "1", "3", "5", or "8" (the first tone one octave higher). "x" is a note without a chord.
   */
  chordPattern?: string
  /** The pitch of "x", and the lowest pitch for chord tones. The default is "c4". */
  lowestNote?: string
}

export interface Score {
  /** Length of a bar in seconds. */
  secondsPerBar: number
  /** Chords such as "Am" or "G7". Bars are separated by "|", and a bar may have several chords. */
  chords?: string
  parts: ScorePart[]
  /** Position of the middle of a beat, from 0 to 1. 0.5 is an even rhythm, 0.66 a skipping rhythm. */
  swing?: number
  beatsPerBar?: number
}

const semitones = { c: 0, d: 2, e: 4, f: 5, g: 7, a: 9, b: 11 }
/** For each kind of chord: the distance of its second and third tone from the first tone, in semitones. */
const chordTones: Record<string, number[]> = { '': [4, 7], 'm': [3, 7], '7': [4, 10], 'maj7': [4, 11], 'm7': [3, 10], 'sus': [5, 7] }

const semitoneOf = (name: string) => semitones[name[0]!.toLowerCase() as keyof typeof semitones] + (name[1] === '#' ? 1 : name[1] === 'b' ? -1 : 0)
/** Returns the MIDI number of a note. For example, "a4" is 69. */
const noteToMidi = (note: string) => semitoneOf(note) + 12 * (Number(note.at(-1)) + 1)
const midiToHertz = (midi: number) => 440 * 2 ** ((midi - 69) / 12)
const splitIntoBars = (text: string) => text.split('|').map(bar => bar.trim().split(/\s+/))

/** Converts chord tones such as "1+3+5" into MIDI numbers. */
function chordTonesToMidi(chord: string, toneNames: string, lowest: number) {
  const [, root, chordKind] = /^([A-G][#b]?)(.*)$/.exec(chord)!
  const intervals = [0, ...chordTones[chordKind!]!]
  return toneNames.split('+').map((name) => {
    if (name === 'x')
      return lowest
    const tone = semitoneOf(root!) + intervals['1358'.indexOf(name) % 3]!
    return lowest + (((tone - lowest) % 12) + 12) % 12 + (name === '8' ? 12 : 0)
  })
}

/** Returns all notes of a score, and the length of the score in seconds. */
export function convertScoreToNotes({ secondsPerBar, chords = 'C', parts, swing = 0.5, beatsPerBar = 4 }: Score): { notes: Note[], seconds: number } {
  const chordBars = splitIntoBars(chords)
  const barCount = Math.max(chordBars.length, ...parts.map(({ melody }) => melody ? splitIntoBars(melody).length : 0))
  /** Converts a position within a bar (0 to 1) into seconds, in the rhythm of the score. */
  const positionToSeconds = (position: number) => {
    const beat = Math.floor(position * beatsPerBar + 1e-9)
    const beatPart = position * beatsPerBar - beat
    return (beat + (beatPart < 0.5 ? beatPart * 2 * swing : swing + (beatPart - 0.5) * 2 * (1 - swing))) * secondsPerBar / beatsPerBar
  }

  const notes = parts.flatMap(({ instrument, volume, melody, chordPattern, lowestNote = 'c4' }) => {
    const stepBars = splitIntoBars(melody ?? chordPattern!)
    return Array.from({ length: barCount }, (_, barIndex) => {
      const steps = stepBars[barIndex % stepBars.length]!
      return steps.flatMap((step, stepIndex): Note[] => {
        if (step === '-' || step === '.')
          return []
        const start = stepIndex / steps.length
        const heldSteps = steps.slice(stepIndex + 1).findIndex(next => next !== '-')
        const end = heldSteps < 0 ? 1 : (stepIndex + 1 + heldSteps) / steps.length
        const barChords = chordBars[barIndex % chordBars.length]!
        const midiNumbers = melody ? step.split('+').map(noteToMidi) : chordTonesToMidi(barChords[Math.floor(start * barChords.length)]!, step, noteToMidi(lowestNote))
        // The first note of a bar is the loudest. Notes on the other beats are louder than notes between two beats.
        const accent = stepIndex === 0 ? 1 : (start * beatsPerBar) % 1 < 1e-9 ? 0.88 : 0.76
        return midiNumbers.map((midi): Note => ({ instrument, startTime: barIndex * secondsPerBar + positionToSeconds(start), duration: positionToSeconds(end) - positionToSeconds(start), pitch: midiToHertz(midi), volume: volume * accent }))
      })
    }).flat()
  })
  return { notes, seconds: barCount * secondsPerBar }
}
