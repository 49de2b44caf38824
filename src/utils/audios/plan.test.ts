/*
 * Checks how texts and clip names become ordered lists of pieces, without playing a sound. Each
 * case changes a few fields of a default voice, runs one planner and compares the whole list.
 * Results with Chinese text are decoded before the comparison, so that the expected addresses stay
 * readable.
 */
import type { Voice } from './plan'
import { expect, it } from 'vitest'
import { effects, music } from './clips'
import { planName, planSequence, planSpeech } from './plan'

function voice(changes: Partial<Voice> = {}): Voice {
  return { engine: 'xfyun', readsPlus: true, serviceRoot: 'https://service', speed: 1, ...changes }
}

/** Addresses as a person reads them. */
function readable(pieces: object[]) {
  return pieces.map(piece => 'url' in piece ? { ...piece, url: decodeURIComponent(String(piece.url)) } : piece)
}
const xf = (path: string) => ({ url: `https://service/tts/xf1/${path}.mp3`, rate: 1, gap: 0 })
const bd = (path: string, rate: number, gap = 0) => ({ url: `https://service/tts/bd1/${path}.mp3`, rate, gap })

// For baidu an unread plus separates clips: '+5' splits into an empty part, which is dropped, and
// '五', which still gets the gap of 50. The rate is the speed, but at least 1, plus 0.1, so speed
// 0.8 gives 1.1.
it.each([
  ['3+5', {}, [xf('1/三加五')]],
  ['3+5', { readsPlus: false }, [xf('1/三[p50]五')]],
  ['3+5', { readsPlus: false, speed: 2 }, [xf('2/三[p20]五')]],
  ['12÷4÷2', { speed: 1.5 }, [xf('1.5/一二除以四除以二')]],
  ['1百x2-3', {}, [xf('1/一百乘以二减三')]],
  ['', {}, []],
  ['3+5', { engine: 'baidu' }, [bd('三加五/1', 1.1)]],
  ['3+5', { engine: 'baidu', readsPlus: false }, [bd('三/1', 1.1, 50), bd('五/1', 1.1, 50)]],
  ['+5', { engine: 'baidu', readsPlus: false, speed: 2 }, [bd('五/2', 2.1, 50)]],
  ['5', { engine: 'baidu', speed: 1.5 }, [bd('五/1.5', 1.6)]],
  ['5', { engine: 'baidu', speed: 0.8 }, [bd('五/0.8', 1.1)]],
  ['', { engine: 'baidu' }, []],
] as const)('speaks %j as %j', (text, changes, pieces) => {
  expect(readable(planSpeech([...text], voice(changes)))).toEqual(pieces)
})

// Compared undecoded, because decoding would hide whether the slash was escaped.
it('sends a text as one segment of the address', () => {
  expect(planSpeech(['a/b?c#d%'], voice())).toEqual([xf('1/a%2Fb%3Fc%23d%25')])
})

it.each([
  ['gong', {}, [{ clip: 'gong', goOn: true }]],
  ['+', {}, [{ clip: '+', goOn: true }]],
  ['+', { readsPlus: false }, []],
  ['写答案', {}, [xf('1/写答案')]],
  ['写答案', { engine: 'baidu' }, [{ clip: '写答案', goOn: true }]],
  ['答案等于-快', {}, [{ clip: '答案等于-快', goOn: true }]],
] as const)('plays the name %s with %j', (name, changes, pieces) => {
  expect(readable(planName(name, voice(changes)))).toEqual(pieces)
})

// The baidu pieces have no `goOn`, unlike those planned for a clip name.
it('speaks text by text', () => {
  expect(readable(planSequence(['3', '+', '5'], voice()))).toEqual([xf('1/3'), xf('1/+'), xf('1/5')])
  expect(planSequence(['3', '+', '5'], voice({ engine: 'baidu', readsPlus: false }))).toEqual([{ clip: '3' }, { clip: '5' }])
})

// Merging by key counts a name that is in both objects once.
it('knows every clip', () => {
  expect(Object.keys({ ...effects, ...music })).toHaveLength(64)
})
