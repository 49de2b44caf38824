/** Runs a drill in a page whose clock the test moves. */
import type { Locator } from '@playwright/test'
import type { CalcCfg, CalcOptionsRow, ExerciseQa } from '../../src/config/exercise'
import { expect, test as site } from '../site'

interface Run {
  /** Moves the clock on until something shows, or is so. */
  until: (what: Locator | (() => Promise<boolean>)) => Promise<void>
  answer: (text: string) => Promise<void>
  main: Locator
  host: () => Promise<{ events: unknown[], userAnswers: string[], userAnswers1: string[] }>
}

export type Start = (calcType: CalcCfg['calcType'], options: object, more?: { cfg?: Partial<CalcCfg>, qa?: Partial<ExerciseQa>, title?: string, sound?: boolean }) => Promise<Run>

export const test = site.extend<{ start: Start }>({
  start: ({ page }, use) => use(async (calcType, options, { cfg, qa, title = '', sound = false } = {}) => {
    // A further drill runs in the page of the one before.
    if (page.url() === 'about:blank') {
      await page.clock.install()
      await page.goto('/tests/drills/index.html')
      await page.waitForFunction(() => window.host)
      await page.clock.pauseAt(Date.now() + 60_000)
    }
    await page.evaluate(([row, sound]) => window.host.start(row, { sound }), [{
      title,
      data: { exerciseMode: 'plminusV2', calcType, gameType: 'practice', numberOfQuestion: 2, options, ...cfg } as CalcCfg,
      qa: { questions: [['12', '-5', '1234'], ['7', '7']], answers: ['1241', '14'], userAnswers: [], questions1: [], answers1: [], userAnswers1: [], ...qa },
    } satisfies CalcOptionsRow, sound] as const)
    await page.locator('.drill').waitFor()

    return {
      until: what => expect(async () => {
        await page.clock.runFor(100)
        expect(typeof what === 'function' ? await what() : await what.isVisible()).toBe(true)
      }).toPass({ intervals: [0] }),
      async answer(text) {
        for (const key of [...text, '确定'])
          await page.getByRole('button', { name: key, exact: true }).click()
      },
      main: page.locator('.drill main'),
      host: () => page.evaluate(() => ({ events: window.host.events, userAnswers: window.host.row!.qa.userAnswers, userAnswers1: window.host.row!.qa.userAnswers1 })),
    }
  }),
})
