import { expect, it, vi } from 'vitest'
import { calculateCardScaleFactors, calculatePageScale } from './usePageScaling'

vi.mock('@/store', () => ({}))

it.each([
  [2340, 1080, '0.8775'],
  [2400, 1080, '0.8999999999999999'],
  [1366, 768, '0.51225'],
  [1920, 1080, '0.8999999999999999'],
  [1920, 1200, '1'],
  [2048, 1536, '1.0666666666666667'],
])('a window of %i × %i px shows one design pixel as %s px', (width, height, factor) => {
  expect(String(calculatePageScale(width, height))).toBe(factor)
})

it.each([
  ['a phone', 2340, 1080, 1.25, 1],
  ['a laptop', 1366, 768, 1.25, 1.22],
  ['a tablet', 2048, 1536, 1, 1],
])('cards grow to fill the free space on %s', (_, width, height, wide, roomy) => {
  const factors = calculateCardScaleFactors(width, height)
  expect(factors.wide).toBeCloseTo(wide)
  expect(factors.roomy).toBeCloseTo(roomy, 1)
})

it('the desktop editions ignore the window height', async () => {
  vi.stubEnv('VITE_EDITION', 'ketang')
  vi.resetModules()
  const { calculatePageScale: calculateDesktopScale } = await import('./usePageScaling')
  expect(calculateDesktopScale(2400, 1080)).toBe(1.25)
})
