// @vitest-environment happy-dom
import { expect, it, onTestFinished, vi } from 'vitest'
import { loadFontForText } from '@/utils/canvas'

it('loads the characters of a text only when the browser knows the fonts, because Safari adds them late', async () => {
  const fonts = { size: 0, load: vi.fn() }
  Object.defineProperty(document, 'fonts', { value: fonts, configurable: true })
  onTestFinished(() => void Reflect.deleteProperty(document, 'fonts'))
  vi.stubGlobal('FontFace', class {
    load = () => Promise.reject(new Error('not installed'))
  })
  await import('./fonts')
  const loading = Promise.all(['速算小明星', '心算达人'].map(text => loadFontForText(text)))
  await vi.waitFor(() => expect(document.head.textContent).toContain('BeadwiseDisplay'))
  await new Promise(requestAnimationFrame)
  expect(fonts.load).not.toHaveBeenCalled()
  fonts.size = 1
  await loading
  expect(fonts.load).toHaveBeenCalledTimes(2)
})
