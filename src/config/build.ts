/** What is fixed when an edition is built. The README lists the settings. */
import type { EditionId } from './editions'
import { editions } from './editions'

const env = import.meta.env

export const editionId: EditionId = env.VITE_EDITION
export const edition = editions[editionId]
export const version: string = env.VITE_VERSION

/** Without a setting the service is where the page came from; a page opened from a folder asks the local one. */
const here = globalThis.location?.protocol.startsWith('http') ? location.origin : 'http://localhost:4300'

export const serviceRoot: string = env.VITE_SERVICE_ROOT || here
export const apiBase = `${serviceRoot}/api`
export const desktopBase: string = env.VITE_DESKTOP_BASE || serviceRoot

/** The pass phrase under which remembered accounts are stored. */
export const accountKey: string = env.VITE_ACCOUNT_KEY
