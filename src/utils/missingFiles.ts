/** A file of the program doesn't come, however patiently it is asked for: why, and what helps. */
import { Lifetime } from './lifetime'
import { toast } from './notice'

/** A newer program has taken the place of this one, and its files with it. */
export type Reason = 'line' | 'newer' | 'missing'

/** What is said to whoever waits for it. */
export const remedies: Record<Reason, string> = {
  line: '网络连接失败，请检查网络',
  newer: '程序已经更新，请重新打开页面',
  missing: '有内容没能加载出来，请稍后再试',
}

const programOf = (page: Document) => page.querySelector('script[type=module]')?.getAttribute('src')

/** The page itself says it, as it is served now. What has no program in it was sent by somebody else. */
export async function whyMissing(): Promise<Reason> {
  const look = new Lifetime()
  look.after(5000, () => look.end())
  try {
    const reply = await fetch(location.pathname, { cache: 'no-store', signal: look.signal })
    const served = programOf(new DOMParser().parseFromString(await reply.text(), 'text/html'))
    return served && served !== programOf(document) ? 'newer' : 'missing'
  }
  catch {
    return 'line'
  }
  finally {
    look.end()
  }
}

export const tellMissing = async () => toast('error', remedies[await whyMissing()])
