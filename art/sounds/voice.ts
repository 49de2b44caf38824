import type { Wave } from './wave'
import { readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import espeak from 'espeak-ng'
import { above, evened } from './wave'

/**
 * The voice of all spoken clips: Mandarin, a clear young woman. The pitch range is wide, since the tones
 * carry the meaning, and the consonants are strong, since a tablet in a classroom swallows them.
 */
const speaker = `name speaker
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

/** Only what is spoken reaches the program; its own marks, for phonemes, speech markup and entities, do not. */
const unspoken = /<[^>]*>|[^\p{Script=Han}a-z0-9，。、！？：；,.!?]+/giu

/** Making the program ready takes longer than a word, so that happens once; each clip starts it afresh. */
let program: Promise<WebAssembly.Module> | undefined
const load = async () => WebAssembly.compile(await readFile(createRequire(import.meta.url).resolve('espeak-ng/dist/espeak-ng.wasm')))

/** Speaks Mandarin at a speed where 1 suits a child; a number between two texts is a pause in milliseconds. */
export async function say(words: (string | number)[], speed = 1): Promise<Wave> {
  const text = words.map(word => typeof word === 'number' ? `<break time="${Math.round(word)}ms"/>` : word.replace(unspoken, ' ')).join('')
  // The program hurries more than it is asked to.
  const wordsPerMinute = Math.round(150 * speed ** 0.83)
  const ready = await (program ??= load())
  const { FS } = await espeak({
    // It would take the path of the running script for its name, and breaks where that has Chinese characters.
    thisProgram: 'espeak-ng',
    instantiateWasm(imports, start) {
      void WebAssembly.instantiate(ready, imports).then(start)
      return {}
    },
    arguments: ['--load', '-v', 'speaker', '-m', '-D', '-z', '-a', '60', '-g', '2', '-s', `${wordsPerMinute}`, '-w', 'out.wav', '-f', 'text'],
    preRun: [({ FS }) => {
      FS.writeFile('speaker', speaker)
      FS.writeFile('text', text)
    }],
    print: () => {},
    printErr: () => {},
  })
  const wav = FS.readFile('out.wav')
  const wave = Float32Array.from(new Int16Array(wav.slice(44).buffer), sample => sample / 32768)
  // Its consonants lean to one side.
  return evened(above(60, wave))
}
