/** Settings that are fixed when an edition is built. The README describes them. */
import type { EditionId } from './editions'
import { editions } from './editions'

const env = import.meta.env

export const editionId: EditionId = env.VITE_EDITION
export const currentEdition = editions[editionId]
export const version: string = env.VITE_VERSION

/** Address of the page's own server. A page that was opened as a file uses the local service instead. */
const defaultServiceRoot = globalThis.location?.protocol.startsWith('http') ? location.origin : 'http://localhost:4300'

export const serviceRoot: string = env.VITE_SERVICE_ROOT || defaultServiceRoot
export const apiBaseUrl = `${serviceRoot}/api`
export const desktopBaseUrl: string = env.VITE_DESKTOP_BASE || serviceRoot

/** Passphrase that encrypts the remembered accounts on the device. */
export const accountPassphrase: string = env.VITE_ACCOUNT_KEY
