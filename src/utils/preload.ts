import type { Lifetime } from './lifetime'
import { tellMissing } from './missingFiles'
import { breather, patiently } from './patience'

/** Pictures that were fetched ahead. They are held, since a browser shows at once what an image of the page already has. */
const held = new Map<string, Promise<HTMLImageElement>>()

function load(url: string, failures: number) {
  return patiently(signal => new Promise<HTMLImageElement>((resolve, reject) => {
    const image = new Image()
    image.onload = () => resolve(image)
    image.onerror = reject
    signal.addEventListener('abort', () => image.complete || image.removeAttribute('src'))
    image.src = url
  }), failures)
}

function hold(url: string, failures = 0) {
  const picture = held.get(url) ?? load(url, failures)
  held.set(url, picture)
  // Whoever asks next tries again.
  picture.catch(() => held.delete(url))
  return picture
}

/** Fetches pictures before they are needed: what shows for a moment only must be there at once. */
export const preload = (...pictures: string[]) => pictures.forEach(picture => hold(picture))

/**
 * Goes on when the pictures are there without which something can't begin. Meanwhile there must be a way to leave. Whoever
 * waits long is told why, and needn't do anything when the line comes back.
 */
export async function untilThere(life: Lifetime, pictures: readonly string[]) {
  for (let failures = 0; ;) {
    try {
      return void await life.of(Promise.all(pictures.map(picture => hold(picture, failures))))
    }
    catch {
      void tellMissing()
      failures += 3
      await breather(failures, life)
    }
  }
}
