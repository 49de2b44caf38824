/** Loads pictures again that failed to load, because browsers don't retry them. */
import { Lifetime } from './lifetime'
import { loadPicture } from './preload'

/** Ten attempts take about five minutes, so that the user can sign in to a public Wi-Fi in the meantime. */
const maxAttempts = 10

const findMissingImages = () => [...document.images].filter(({ src, complete, naturalWidth }) => src && complete && !naturalWidth)

/** Displays a picture in all elements where it is missing. Called when the picture can be loaded again. */
function displayPicture(url: string) {
  for (const image of findMissingImages().filter(({ src }) => src === url)) {
    // Otherwise, Safari wouldn't request the same address again.
    image.removeAttribute('src')
    image.src = url
  }
}

let latestRetries = new Lifetime()

/** Retries all missing pictures. Cancels earlier retries, because their next attempt may be a minute away. */
export async function retryMissingPictures(): Promise<void> {
  latestRetries.end()
  const retries = new Lifetime()
  latestRetries = retries
  // Wait, because many pictures often fail at the same time.
  await retries.wait(1000)
  // Many elements can show the same picture.
  const urls = new Set(findMissingImages().map(({ src }) => src))
  urls.forEach(url => loadPicture(url, 1, maxAttempts, retries).then(() => displayPicture(url), () => {}))
}
