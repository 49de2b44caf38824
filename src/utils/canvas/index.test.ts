import { expect, it, vi } from 'vitest'
import { drawTextLine, redrawWhenFontLoads } from './index'

vi.mock('@/style/fonts', () => ({ fontsAdded: undefined }))

it('draws a text again if missing characters load directly after the drawing, once for all that load together', async () => {
  const loadedCharacters = new Set('在')
  let loadLateFile = () => {}
  const lateFile = new Promise<void>(resolve => loadLateFile = resolve)
  vi.stubGlobal('requestAnimationFrame', (callback: () => void) => setTimeout(callback))
  vi.stubGlobal('document', { fonts: {
    check: (_font: string, character: string) => loadedCharacters.has(character),
    load: (_font: string, character: string) => character === '中' ? lateFile : Promise.resolve(),
  } })
  const redraw = vi.fn()
  const search = redrawWhenFontLoads('在比赛中', '16px BeadwiseDisplay', redraw)
  loadedCharacters.add('比').add('赛')
  await search
  await vi.waitFor(() => expect(redraw).toHaveBeenCalledTimes(1))
  loadLateFile()
  await vi.waitFor(() => expect(redraw).toHaveBeenCalledTimes(2))
})

it.each([
  ['centres a short line', '小满', '200 小 80px, 280 满 80px'],
  ['draws a long line with a smaller font, so that it fits', '欧阳小满小满小满', '80 欧 50px, 130 阳小满小满小满 50px'],
])('%s', (_, [firstCharacter, ...otherCharacters], expectedTexts) => {
  const drawnTexts: string[] = []
  const context = {
    font: '',
    measureText: (text: string) => ({ width: text.length * Number.parseFloat(context.font.split(' ')[1]!) }),
    fillText: (text: string, x: number) => drawnTexts.push(`${x} ${text} ${context.font.split(' ')[1]}`),
  }
  const runs = [firstCharacter!, otherCharacters.join('')].map(text => ({ text, fontSize: 80, colour: '' }))
  drawTextLine(context as unknown as CanvasRenderingContext2D, runs, { x: 80, y: 0, maxWidth: 400, centringWidth: 400 })
  expect(drawnTexts.join(', ')).toBe(expectedTexts)
})
