import { afterEach, expect, it, vi } from 'vitest'
import { iOS } from './device'

afterEach(() => vi.unstubAllGlobals())

it.each([
  ['iPhone', 'iPhone', {}, true],
  ['MacIntel', 'Macintosh', { ontouchend: null }, true],
  ['MacIntel', 'Macintosh', {}, false],
  ['Linux armv8l', 'Android', { ontouchend: null }, false],
])('knows an iPhone and an iPad: %s, %s, %o', (platform, userAgent, document, is) => {
  vi.stubGlobal('navigator', { platform, userAgent })
  vi.stubGlobal('document', document)
  expect(iOS()).toBe(is)
})
