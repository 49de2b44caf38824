/** Finds out why a file of this application couldn't be loaded, and shows the user what to do. */
import { Lifetime } from './lifetime'
import { toast } from './notice'

/**
 * "line": the server doesn't reply, usually because there is no network connection.
 * "newer": a new version was deployed, and the files of this version were deleted.
 * "missing": another reason.
 */
export type LoadingErrorReason = 'line' | 'newer' | 'missing'

export const loadingErrorMessages: Record<LoadingErrorReason, string> = {
  line: '网络连接失败，请检查网络',
  newer: '程序已经更新，请重新打开页面',
  missing: '有内容没能加载出来，请稍后再试',
}

const getScriptUrl = (page: Document) => page.querySelector('script[type=module]')?.getAttribute('src')

/**
 * Finds out why a file is missing. Fetches the HTML page again: if it contains another script now, a new version was
 * deployed. A page without a script doesn't count, because it may be the login page of a public Wi-Fi.
 */
export async function findLoadingErrorReason(): Promise<LoadingErrorReason> {
  const requestLife = new Lifetime()
  requestLife.runAfter(5000, () => requestLife.end())
  try {
    const reply = await fetch(location.pathname, { cache: 'no-store', signal: requestLife.signal })
    const currentScriptUrl = getScriptUrl(new DOMParser().parseFromString(await reply.text(), 'text/html'))
    return currentScriptUrl && currentScriptUrl !== getScriptUrl(document) ? 'newer' : 'missing'
  }
  catch {
    return 'line'
  }
  finally {
    requestLife.end()
  }
}

export const showLoadingError = async (): Promise<(() => void) | void> => toast('error', loadingErrorMessages[await findLoadingErrorReason()])
