/**
 * Loads JavaScript modules and style sheets with retries. The build calls `importWithRetries` for every `import()`.
 *
 * Many browsers never request a script again after it has failed once. So each file is first fetched with retries, and
 * the browser then takes it from its cache.
 */
import { loadOnce } from './loadOnce'
import { retry } from './retry'

/** Scripts and style sheets that the HTML page itself contains. They needn't be loaded again. */
const initialUrls = [...document.querySelectorAll<HTMLLinkElement & HTMLScriptElement>('head > [src], head > [rel=stylesheet]')].map(({ src, href }) => src || href)
const fetchedFiles = new Map<string, Promise<void>>()
const loadedStyleSheets = new Map<string, Promise<void>>()

/** Returns whether the first screen is still loading. Then no message can be shown, so retries must never end. */
const isFirstScreenLoading = () => !!document.querySelector('.slowStart')

/** Fetches a file with retries, so that it is in the browser's cache. */
function fetchFile(url: string) {
  let cache: RequestCache = 'default'
  return retry(async (signal) => {
    const reply = await fetch(url, { signal, cache })
    // Read the complete file, otherwise the browser doesn't cache it.
    await reply.arrayBuffer()
    // A web filter may send its own HTML page instead of the file, with status 200.
    if (reply.ok && !reply.headers.get('content-type')?.includes('html'))
      return
    // The browser may have cached the wrong reply, so the next attempt must bypass the cache.
    cache = 'reload'
    throw new Error(`${url} couldn't be loaded`)
  }, 0, isFirstScreenLoading() ? Infinity : undefined)
}

/** Loads a style sheet. If `oldLink` is given, the new style sheet replaces it. */
export function loadStyleSheet(href: string, oldLink?: Element): Promise<void> {
  return new Promise<void>((resolve, reject) => {
    const link = Object.assign(document.createElement('link'), { rel: 'stylesheet', href })
    link.onload = () => {
      oldLink?.remove()
      resolve()
    }
    link.onerror = () => {
      link.remove()
      reject(new Error(`${href} couldn't be loaded`))
    }
    if (oldLink)
      oldLink.after(link)
    else
      document.head.append(link)
  })
}

/** Reloads the style sheets that failed to load together with the page. A failed style sheet has no rules. */
export function reloadFailedStyleSheets(): void {
  for (const link of document.querySelectorAll<HTMLLinkElement>('link[rel=stylesheet]')) {
    if (link.href.startsWith('http') && !link.sheet?.cssRules.length)
      fetchFile(link.href).then(() => loadStyleSheet(link.href, link)).catch(() => {})
  }
}

/** Imports a module. First loads `neededFiles`: the module's script, and all scripts and style sheets that it needs. */
export async function importWithRetries<Module>(importModule: () => Promise<Module>, neededFiles: string[] = [], importerUrl = location.href): Promise<Module> {
  const baseUrl = new URL(import.meta.env.BASE_URL, importerUrl)
  const urls = neededFiles.map(file => new URL(file, baseUrl).href).filter(url => !initialUrls.includes(url))
  // Inside the phone app, the files are local. `fetch` can't read local files, but they also need no retries.
  await Promise.all(urls.filter(url => url.startsWith('http')).map(url => loadOnce(fetchedFiles, url, () => fetchFile(url))))
  await Promise.all(urls.filter(url => url.endsWith('.css')).map(url => loadOnce(loadedStyleSheets, url, () => loadStyleSheet(url))))
  return importModule()
}
