/**
 * How a script that is loaded when it is needed comes, with all that it needs itself: the build puts this around every
 * `import()`. A shaky line loses files, and many browsers never ask a second time for a script that failed once. So each
 * is fetched before, as often as it takes, and the browser then finds it in its own store.
 */
import { patiently } from './patience'

/** What the page itself has begun with is there. */
const begun = [...document.querySelectorAll<HTMLLinkElement & HTMLScriptElement>('head > [src], head > [rel=stylesheet]')].map(({ src, href }) => src || href)
const arriving = new Map<string, Promise<unknown>>()

/** Before the first screen there is nowhere to stay, and nobody to be told: it is waited for without an end. */
const begins = () => !!document.querySelector('.slowStart')

/** Gets each file once; whoever needs one that didn't come asks again. */
function once(url: string, get: (url: string) => Promise<unknown>) {
  let arrives = arriving.get(url)
  if (!arrives) {
    arriving.set(url, arrives = get(url))
    arrives.catch(() => arriving.delete(url))
  }
  return arrives
}

function fetchFile(url: string) {
  let cache: RequestCache = 'default'
  return patiently(async (signal) => {
    const reply = await fetch(url, { signal, cache })
    // All of it, or there would be nothing to find.
    await reply.arrayBuffer()
    // A filter sends a page of its own, as if all were well.
    if (reply.ok && !reply.headers.get('content-type')?.includes('html'))
      return
    // The browser may have kept that.
    cache = 'reload'
    throw new Error(`${url} doesn't come`)
  }, 0, begins() ? Infinity : undefined)
}

/** Reads a style sheet, in the place of an earlier one where there is one. */
export function readStyle(href: string, earlier?: Element) {
  return new Promise<void>((resolve, reject) => {
    const link = Object.assign(document.createElement('link'), { rel: 'stylesheet', href })
    link.onload = () => {
      earlier?.remove()
      resolve()
    }
    link.onerror = () => {
      link.remove()
      reject(new Error(`${href} doesn't come`))
    }
    if (earlier)
      earlier.after(link)
    else
      document.head.append(link)
  })
}

/** The program runs without the style sheet that the page has begun with, where that got lost: then it has no rules. */
export function fetchFirstStyles() {
  for (const link of document.querySelectorAll<HTMLLinkElement>('link[rel=stylesheet]')) {
    if (link.href.startsWith('http') && !link.sheet?.cssRules.length)
      fetchFile(link.href).then(() => readStyle(link.href, link)).catch(() => {})
  }
}

export async function load<Module>(script: () => Promise<Module>, files: string[] = [], from = location.href): Promise<Module> {
  const folder = new URL(import.meta.env.BASE_URL, from)
  const urls = files.map(file => new URL(file, folder).href).filter(url => !begun.includes(url))
  // In the folder of a phone shell nothing gets lost, and nothing can be fetched.
  await Promise.all(urls.filter(url => url.startsWith('http')).map(url => once(url, fetchFile)))
  await Promise.all(urls.filter(url => url.endsWith('.css')).map(url => once(`style ${url}`, () => readStyle(url))))
  return script()
}
