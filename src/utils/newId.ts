/** Tells a thing from every other, on this device and elsewhere. A page that came over plain http can make one too. */
export const newId = () => crypto.getRandomValues(new BigUint64Array(2)).join('-')
