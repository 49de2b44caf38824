/*
 * Checks which address `getDeviceAddress` reports when the address of the connection and the
 * `X-Forwarded-For` header vary, by sending requests to a small Hono application without opening a
 * network connection.
 */
import { Hono } from 'hono'
import { expect, it } from 'vitest'
import { getDeviceAddress } from './deviceAddress'
import { createBindings } from './testing'

// Each row has the end of the test's name, the address of the connection, the forwarded header and
// the expected result.
it.each([
  ['without a proxy server', '10.0.0.7', '', '10.0.0.7'],
  ['without a proxy server, but with a false address', '10.0.0.7', '10.0.0.9', '10.0.0.7'],
  ['through a proxy server on this computer', '127.0.0.1', '10.0.0.7', '10.0.0.7'],
  ['through such a proxy server, with a false address', '::ffff:127.0.0.1', '10.0.0.9, 10.0.0.7', '10.0.0.7'],
  ['through a proxy server that adds the port', '127.0.0.1', '10.0.0.7:50123', '10.0.0.7'],
  ['through a proxy server that adds the port to an IPv6 address', '127.0.0.1', '[fd00::7]:50123', 'fd00::7'],
  ['through a proxy server that forwards an IPv6 address', '127.0.0.1', 'fd00::7', 'fd00::7'],
  ['through a proxy server that doesn\'t know the address', '127.0.0.1', 'unknown', '127.0.0.1'],
  ['from this computer', '::1', '', '::1'],
])('finds the address of a device that sends a request %s', async (_, remoteAddress, forwardedFor, expectedAddress) => {
  const app = new Hono().get('/', context => context.text(getDeviceAddress(context)))
  // The third argument becomes `context.env`, from which `getDeviceAddress` reads the address of
  // the connection.
  const reply = await app.request('/', { headers: { 'X-Forwarded-For': forwardedFor } }, createBindings(remoteAddress))
  expect(await reply.text()).toBe(expectedAddress)
})
