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

/** The exports of the compiled program that `startProgram` uses. */
interface ProgramExports extends WebAssembly.Exports {
  memory: WebAssembly.Memory
  __main_argc_argv: (argumentCount: number, argumentAddresses: number) => number
}

/**
 * Starts espeak-ng, and returns a function that speaks a text and returns the WAV file. All texts share one start,
 * because a start takes much longer than speaking.
 */
async function startProgram(): Promise<(text: string, wordsPerMinute: number) => Uint8Array> {
  const wasm = await readFile(createRequire(import.meta.url).resolve('espeak-ng/dist/espeak-ng.wasm'))
  let run!: () => void
  const { FS } = await espeak({
    // By default, espeak-ng uses the path of the running script here, and fails if the path has Chinese characters.
    thisProgram: 'espeak-ng',
    arguments: ['--load', '-v', 'speaker', '-m', '-D', '-z', '-a', '60', '-g', '2', '-s', '100', '-w', 'out.wav', '-f', 'text'],
    instantiateWasm(imports, onReady) {
      void WebAssembly.instantiate(wasm, imports).then(({ instance }) => {
        const exports = instance.exports as ProgramExports
        // Replaces the `main` function, which is called once at the end of the start. Each run needs the memory that the
        // program has at this moment.
        function prepareRuns(...mainArguments: [number, number]) {
          const memory = new Uint8Array(exports.memory.buffer)
          const initialMemory = memory.slice()
          run = () => {
            memory.set(initialMemory)
            exports.__main_argc_argv(...mainArguments)
          }
          return 0
        }
        onReady({ exports: { ...exports, __main_argc_argv: prepareRuns } })
      })
      return {}
    },
    print: () => {},
    printErr: () => {},
  })

  return (text, wordsPerMinute) => {
    // The speed is a percentage of the speed in the arguments, which is 100 words per minute.
    FS.writeFile('speaker', `${voiceSettings}speed ${wordsPerMinute}\n`)
    FS.writeFile('text', text)
    run()
    return FS.readFile('out.wav')
  }
}

let startedProgram: ReturnType<typeof startProgram> | undefined

/** Returns the sound of spoken Mandarin. A number between two texts is a pause in ms. Speed 1 is right for a child. */
export async function createMandarinSpeech(textsAndPauses: (string | number)[], speed = 1): Promise<Wave> {
  const text = textsAndPauses.map(part => typeof part === 'number' ? `<break time="${Math.round(part)}ms"/>` : part.replace(unspokenCharacters, ' ')).join('')
  // espeak-ng changes its speed more than requested, so request a smaller change.
  const wordsPerMinute = Math.round(150 * speed ** 0.83)
  const createWavFile = await (startedProgram ??= startProgram())
  const wav = createWavFile(text, wordsPerMinute)
  const wave = new Float32Array(new Int16Array(wav.slice(44).buffer)).map(sample => sample / 32768)
  // Remove very low frequencies, because the samples of espeak-ng's consonants aren't centred around 0.
  return evenOutLoudness(removeLowFrequencies(60, wave))
}
