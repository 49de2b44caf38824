import type { Wave } from './wave'
import { readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import espeak from 'espeak-ng'
import { evenOutLoudness, removeLowFrequencies } from './wave'

/**
 * espeak-ng settings for the voice of all spoken clips: a young woman who speaks Mandarin. The pitch range is wide,
 * because tones carry the meaning. Consonants are loud, because they are hard to hear from a tablet in a classroom.
 */
const voiceSettings = `name speaker
language cmn
gender female
phonemes cmn
dictionary cmn
words 1
dict_min 100000
pitch 165 320
roughness 0
formant 0 105 80 150
formant 1 112 80 150
formant 2 112 75 150
formant 3 112 75 150
formant 4 115 80 150
formant 5 115 80 150
formant 6 110 70 150
formant 7 110 70 150
formant 8 110 70 150
stressAdd 0 0 0 0 0 0 0 0
consonants 130 120
`

/** Parts of a text that are replaced by a space. Otherwise espeak-ng would read them as markup or as phoneme codes. */
const unspokenCharacters = /<[^>]*>|[^\p{Script=Han}a-z0-9，。、！？：；,.!?]+/giu

/** The compiled text-to-speech program. All clips share it, because compiling takes longer than speaking a word. */
let compiledProgram: Promise<WebAssembly.Module> | undefined
const compileProgram = async () => WebAssembly.compile(await readFile(createRequire(import.meta.url).resolve('espeak-ng/dist/espeak-ng.wasm')))

/** Returns the sound of spoken Mandarin. A number between two texts is a pause in ms. Speed 1 is right for a child. */
export async function createMandarinSpeech(textsAndPauses: (string | number)[], speed = 1): Promise<Wave> {
  const text = textsAndPauses.map(part => typeof part === 'number' ? `<break time="${Math.round(part)}ms"/>` : part.replace(unspokenCharacters, ' ')).join('')
  // espeak-ng changes its speed more than requested, so request a smaller change.
  const wordsPerMinute = Math.round(150 * speed ** 0.83)
  const compiled = await (compiledProgram ??= compileProgram())
  const { FS } = await espeak({
    // By default, espeak-ng uses the path of the running script here, and fails if the path has Chinese characters.
    thisProgram: 'espeak-ng',
    instantiateWasm(imports, onReady) {
      void WebAssembly.instantiate(compiled, imports).then(onReady)
      return {}
    },
    arguments: ['--load', '-v', 'speaker', '-m', '-D', '-z', '-a', '60', '-g', '2', '-s', `${wordsPerMinute}`, '-w', 'out.wav', '-f', 'text'],
    preRun: [({ FS }) => {
      FS.writeFile('speaker', voiceSettings)
      FS.writeFile('text', text)
    }],
    print: () => {},
    printErr: () => {},
  })
  const wav = FS.readFile('out.wav')
  const wave = Float32Array.from(new Int16Array(wav.slice(44).buffer), sample => sample / 32768)
  // Remove very low frequencies, because the samples of espeak-ng's consonants aren't centred around 0.
  return evenOutLoudness(removeLowFrequencies(60, wave))
}
