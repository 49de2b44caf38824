import type { AddressInfo } from 'node:net'
import { Server } from 'node:http'
import process from 'node:process'
import { Hono } from 'hono'
import { expect, it, vi } from 'vitest'
import { startServer } from './serve'

vi.mock('./build', () => ({ buildStudentAndTeacherEditions() {}, createPicturesAndSounds() {}, phoneEditions: [] }))
vi.mock('../service', () => ({ createService: () => new Hono() }))
vi.mock('../service/dataFolderLock', () => ({ lockDataFolder() {} }))
// The server must also run without speech. If it doesn't handle this error, Vitest reports the error and fails.
vi.mock('../service/speech', () => ({ createSpokenClip: () => Promise.reject(new Error('The speech program can\'t be loaded')) }))

it('listens on the requested address, so that the tablets of a classroom can connect', async () => {
  // Otherwise the signal that ends the test process would make the server write to the database of `npm start`.
  vi.spyOn(process, 'on').mockReturnThis()
  vi.spyOn(console, 'log').mockReturnValue()
  const listen = vi.spyOn(Server.prototype, 'listen')
  await startServer({ port: 0, host: '0.0.0.0', dev: false, fresh: false })
  const server = listen.mock.contexts[0] as Server
  expect((server.address() as AddressInfo).address).toBe('0.0.0.0')
  server.close()
})
