import { expect, it, vi } from 'vitest'
import createConfig from '../vite.config'

it('accepts service addresses that end in a slash', () => {
  vi.stubEnv('VITE_SERVICE_ROOT', 'https://service/')
  vi.stubEnv('VITE_DESKTOP_BASE', 'https://desktop/')
  expect(createConfig({ mode: 'student', command: 'build' }).define).toMatchObject({
    'import.meta.env.VITE_SERVICE_ROOT': '"https://service"',
    'import.meta.env.VITE_DESKTOP_BASE': '"https://desktop"',
  })
})

it('preloads the privacy policy only if the page and the service have the same address', () => {
  const preloadPlugin = expect.objectContaining({ name: 'early-policy' })
  vi.stubEnv('VITE_SERVICE_ROOT', '')
  expect(createConfig({ mode: 'student', command: 'build' }).plugins).toContainEqual(preloadPlugin)
  vi.stubEnv('VITE_SERVICE_ROOT', 'https://service')
  expect(createConfig({ mode: 'student', command: 'build' }).plugins).not.toContainEqual(preloadPlugin)
})
