import { expect, it, vi } from 'vitest'
import { redrawWhenFontLoads } from './index'

vi.mock('@/style/fonts', () => ({}))

it('draws a text again if a missing character loads directly after the drawing', async () => {
  const loadedCharacters = new Set('在')
  vi.stubGlobal('document', { fonts: {
    check: (_font: string, character: string) => loadedCharacters.has(character),
    load: async () => [],
  } })
  const redraw = vi.fn()
  const search = redrawWhenFontLoads('在比赛', '16px BeadwiseDisplay', redraw)
  loadedCharacters.add('比').add('赛')
  await search
  await vi.waitFor(() => expect(redraw).toHaveBeenCalledTimes(2))
})
