import { expect, it, vi } from 'vitest'
import { redrawWhenFontLoads } from './index'

vi.mock('@/style/fonts', () => ({}))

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
