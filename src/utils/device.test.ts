/*
 * Checks the detection of iPhones and iPads against stubbed `navigator` and `document` globals,
 * which are removed after each case so that none affects the next.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { iOS } from './device'

afterEach(() => vi.unstubAllGlobals())

it.each([
  ['iPhone', 'iPhone', {}, true],
  ['MacIntel', 'Macintosh', { ontouchend: null }, true],
  ['MacIntel', 'Macintosh', {}, false],
  ['Linux armv8l', 'Android', { ontouchend: null }, false],
])('recognises an iPhone or iPad: platform "%s", user agent "%s", document %o', (platform, userAgent, document, isExpected) => {
  vi.stubGlobal('navigator', { platform, userAgent })
  vi.stubGlobal('document', document)
  expect(iOS()).toBe(isExpected)
})
