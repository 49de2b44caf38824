/** Tells a thing from every other, on this device and elsewhere. A page that came over plain http can make one too. */
export const newId = () => crypto.getRandomValues(new Uint32Array(4)).join('-')
