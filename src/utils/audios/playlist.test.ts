/*
 * Checks the three ways to build a playlist: from a sentence, from a clip name and from texts
 * spoken one by one. Each case overrides some default speech settings and compares the complete
 * list, so order, rates and silences count too. Addresses are decoded first wherever Chinese
 * characters are expected.
 */
import type { PlaylistItem, SpeechSettings } from './playlist'
import { expect, it } from 'vitest'
import { effectFiles, musicFiles } from './audioFiles'
import { createClipPlaylist, createSentencePlaylist, createWordByWordPlaylist } from './playlist'

function createVoice(changes: Partial<SpeechSettings> = {}): SpeechSettings {
  return { engine: 'xfyun', isPlusSpoken: true, serviceRoot: 'https://service', speed: 1, ...changes }
}

/** Decodes the addresses, so that the expected results can be read. */
function decodeUrls(items: PlaylistItem[]): PlaylistItem[] {
  // Items with a `clip` have no address and pass through unchanged.
  return items.map(item => 'url' in item ? { ...item, url: decodeURIComponent(String(item.url)) } : item)
}
const xfyunClip = (path: string): PlaylistItem => ({ url: `https://service/tts/xf1/${path}.mp3`, rate: 1, silenceAfter: 0 })
const baiduClip = (path: string, rate: number, silenceAfter = 0): PlaylistItem => ({ url: `https://service/tts/bd1/${path}.mp3`, rate, silenceAfter })

// A silent plus stays inside the single xfyun clip as a mark, '[p20]' at speed 2 and '[p50]' at
// other speeds. For baidu it splits the sentence: '3+5' becomes two clips, each followed by 50 ms
// of silence.
it.each<[text: string, changes: Partial<SpeechSettings>, items: PlaylistItem[]]>([
  ['3+5', {}, [xfyunClip('1/三加五')]],
  ['3+5', { isPlusSpoken: false }, [xfyunClip('1/三[p50]五')]],
  ['3+5', { isPlusSpoken: false, speed: 2 }, [xfyunClip('2/三[p20]五')]],
  ['12÷4÷2', { speed: 1.5 }, [xfyunClip('1.5/一二除以四除以二')]],
  ['1百x2-3', {}, [xfyunClip('1/一百乘以二减三')]],
  ['', {}, []],
  ['3+5', { engine: 'baidu' }, [baiduClip('三加五/1', 1.1)]],
  ['3+5', { engine: 'baidu', isPlusSpoken: false }, [baiduClip('三/1', 1.1, 50), baiduClip('五/1', 1.1, 50)]],
  ['+5', { engine: 'baidu', isPlusSpoken: false, speed: 2 }, [baiduClip('五/2', 2.1, 50)]],
  ['5', { engine: 'baidu', speed: 1.5 }, [baiduClip('五/1.5', 1.6)]],
  ['5', { engine: 'baidu', speed: 0.8 }, [baiduClip('五/0.8', 1.1)]],
  ['', { engine: 'baidu' }, []],
])('speaks %j as one sentence, with the settings %j', (text, changes, items) => {
  // Spreading the text passes single characters, because a plus is only recognised as silent when
  // it is a text of its own.
  expect(decodeUrls(createSentencePlaylist([...text], createVoice(changes)))).toEqual(items)
})

// The raw address is compared: an unescaped slash would look the same after decoding.
it('encodes special characters in the address of a spoken text', () => {
  expect(createSentencePlaylist(['a/b?c#d%'], createVoice())).toEqual([xfyunClip('1/a%2Fb%3Fc%23d%25')])
})

// The two prompts must match the whole name, so '答案等于-快' remains a local clip with either engine.
it.each<[clipName: string, changes: Partial<SpeechSettings>, items: PlaylistItem[]]>([
  ['gong', {}, [{ clip: 'gong', isNonBlocking: true }]],
  ['+', {}, [{ clip: '+', isNonBlocking: true }]],
  ['+', { isPlusSpoken: false }, []],
  ['写答案', {}, [xfyunClip('1/写答案')]],
  ['写答案', { engine: 'baidu' }, [{ clip: '写答案', isNonBlocking: true }]],
  ['答案等于-快', {}, [{ clip: '答案等于-快', isNonBlocking: true }]],
])('plays the clip name %s, with the settings %j', (clipName, changes, items) => {
  expect(decodeUrls(createClipPlaylist(clipName, createVoice(changes)))).toEqual(items)
})

// Operators become words only in sentences, so here xfyun receives '+' itself and not '加'.
it('speaks texts one by one', () => {
  expect(decodeUrls(createWordByWordPlaylist(['3', '+', '5'], createVoice()))).toEqual([xfyunClip('1/3'), xfyunClip('1/+'), xfyunClip('1/5')])
  expect(createWordByWordPlaylist(['3', '+', '5'], createVoice({ engine: 'baidu', isPlusSpoken: false }))).toEqual([{ clip: '3' }, { clip: '5' }])
})

it('has 64 clips', () => {
  expect(Object.keys({ ...effectFiles, ...musicFiles })).toHaveLength(64)
})
