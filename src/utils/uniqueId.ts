/** Returns a globally unique id. `crypto.randomUUID` isn't used, because it is missing on pages without HTTPS. */
export const createUniqueId = (): string => crypto.getRandomValues(new Uint32Array(4)).join('-')
