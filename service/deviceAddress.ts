/** Finds out which device has sent a request. */
import type { HttpBindings } from '@hono/node-server'
import type { Context } from 'hono'
import { isIP } from 'node:net'

/** Matches the addresses of connections from this computer. */
const loopbackAddress = /^(?:::ffff:)?127\.|^::1$/

/**
 * Returns the network address of the device that has sent the request. If a proxy server on this computer has forwarded
 * the request, the address comes from `X-Forwarded-For`. Empty if the request wasn't sent over a network.
 */
export function getDeviceAddress(context: Context): string {
  const bindings = context.env as Partial<HttpBindings> | undefined
  const address = bindings?.incoming?.socket.remoteAddress ?? ''
  if (!loopbackAddress.test(address))
    return address
  // The proxy server adds the address at the end. Addresses before it can be false, because the device may send them.
  const forwardedAddress = context.req.header('X-Forwarded-For')?.split(',').at(-1)?.trim() ?? ''
  // Some proxy servers add the port, such as 10.0.0.7:50123 or [fd00::7]:50123. It is different for each connection.
  const addressWithoutPort = forwardedAddress.replace(/^\[(.+)\](?::\d+)?$|^([\d.]+):\d+$/, '$1$2')
  return isIP(addressWithoutPort) ? addressWithoutPort : address
}
