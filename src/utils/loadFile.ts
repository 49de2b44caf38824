import { retryFile } from './retry'

/**
 * Loads a file of this application, such as a picture. Use this instead of `fetch`, because `fetch` can't read the
 * local files of a phone app on Android.
 */
export function loadFile(url: string, signal: AbortSignal): Promise<Response> {
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest()
    request.open('GET', url)
    request.responseType = 'blob'
    request.onload = () => resolve(new Response(request.response as Blob))
    request.onerror = request.onabort = () => reject(new Error(`${url} couldn't be loaded`))
    signal.addEventListener('abort', () => request.abort())
    request.send()
  })
}

/** Loads a JSON file of this application, with retries. */
export function loadJson<Content>(url: string): Promise<Content> {
  return retryFile(url, async (signal) => {
    const response = await loadFile(url, signal)
    return response.json()
  })
}
