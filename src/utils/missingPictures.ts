/** Loads pictures again that failed to load, because browsers don't retry them. */
import { Lifetime } from './lifetime'
import { loadPicture } from './preload'

/** In seconds. Together about five minutes, so that the user can sign in to a public Wi-Fi in the meantime. */
const delaysBeforeAttempts = [1, 2, 4, 8, 16, 32, 60, 60, 60, 60]

const findMissingImages = () => [...document.images].filter(({ src, complete, naturalWidth }) => src && complete && !naturalWidth)

/** Displays a picture that can be loaded now in all elements where it is missing. */
function displayPicture(url: string) {
  for (const image of findMissingImages().filter(({ src }) => src === url)) {
    // Otherwise, Safari wouldn't request the same address again.
    image.removeAttribute('src')
    image.src = url
  }
}

/** Owns the current retries. */
let life = new Lifetime()

/** Retries all missing pictures of the page. Cancels earlier retries, because their next attempt may be a minute away. */
export async function retryMissingPictures(): Promise<void> {
  life.end()
  life = new Lifetime()
  for (const delay of delaysBeforeAttempts) {
    await life.wait(delay * 1000)
    // Many elements can show the same picture.
    const urls = new Set(findMissingImages().map(({ src }) => src))
    await Promise.allSettled(Array.from(urls, url => loadPicture(url, 1, 1, life).then(() => displayPicture(url))))
  }
}
