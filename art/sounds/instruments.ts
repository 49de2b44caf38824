import type { Instrument } from './synth'

/** A soft wooden tone that fades quickly. */
export const marimba: Instrument = { tones: [[1, 1, 0.28], [3.93, 0.22, 0.07], [9.6, 0.06, 0.03]], releaseSeconds: 0.2 }
export const musicBox: Instrument = { tones: [[1, 0.8, 0.55], [2, 0.25, 0.4], [5.4, 0.14, 0.12]], attackSeconds: 0.002, releaseSeconds: 0.5 }
export const bell: Instrument = { tones: [[1, 0.8, 0.4], [2.76, 0.3, 0.22], [5.4, 0.12, 0.1]], attackSeconds: 0.002, releaseSeconds: 0.35 }
/** A plucked string, for example of a small guitar. */
export const pluckedString: Instrument = {
  tones: [[1, 0.7, 0.5], [2, 0.42, 0.32], [3, 0.28, 0.2], [4, 0.16, 0.13], [5, 0.1, 0.09], [6, 0.06, 0.06]],
  attackSeconds: 0.002,
  releaseSeconds: 0.12,
}
export const zither: Instrument = { ...pluckedString, releaseSeconds: 0.6, pitchSlide: [1.012, 0.03] }
export const bass: Instrument = { tones: [[1, 0.9, 0.5], [2, 0.45, 0.25], [3, 0.16, 0.12]], attackSeconds: 0.006, releaseSeconds: 0.06 }
export const piano: Instrument = { tones: [[1, 0.8, 0.9], [2, 0.22, 0.5], [3, 0.1, 0.25], [7, 0.04, 0.04]], attackSeconds: 0.005, releaseSeconds: 0.25 }
export const flute: Instrument = {
  tones: [[1, 0.8], [2, 0.2], [3, 0.07]],
  noise: { volume: 0.05, narrowness: 3 },
  attackSeconds: 0.05,
  releaseSeconds: 0.07,
  vibrato: [0.005, 5],
}
export const whistle: Instrument = { tones: [[1, 0.9], [2, 0.06]], attackSeconds: 0.02, releaseSeconds: 0.04, pitchSlide: [0.94, 0.02], vibrato: [0.006, 6] }
/** A soft background tone that gets louder slowly. */
export const pad: Instrument = { tones: [[1, 0.5], [2, 0.14], [3, 0.05]], attackSeconds: 0.35, releaseSeconds: 0.3, vibrato: [0.003, 4.2] }

export const drum: Instrument = { tones: [[1, 1, 0.09]], attackSeconds: 0.003, releaseSeconds: 0.05, pitchSlide: [2.4, 0.025] }
export const shaker: Instrument = { noise: { volume: 0.5, narrowness: 1.2, decaySeconds: 0.022 }, attackSeconds: 0.008, releaseSeconds: 0.015 }
export const woodblock: Instrument = { tones: [[1, 0.9, 0.03], [1.51, 0.35, 0.018]], attackSeconds: 0.001, releaseSeconds: 0.02 }
