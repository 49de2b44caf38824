/** Adds the function `start` to Playwright tests. It starts a drill on a page whose clock the test controls. */
import type { Locator } from '@playwright/test'
import type { CalcCfg, CalcOptionsRow, ExerciseQa } from '../../src/config/exercise'
import { test as baseTest, expect } from '../testSite'

interface RunningDrill {
  /** Advances the clock of the page until an element is visible, or until a function returns true. */
  advanceClockUntil: (condition: Locator | (() => Promise<boolean>)) => Promise<void>
  /** Types an answer on the keypad and confirms it. */
  typeAnswer: (text: string) => Promise<void>
  questionArea: Locator
  getHostState: () => Promise<{ events: unknown[], userAnswers: string[], userAnswers1: string[] }>
}

export type StartDrill = (calcType: CalcCfg['calcType'], options: object, more?: { cfg?: Partial<CalcCfg>, qa?: Partial<ExerciseQa>, title?: string, sound?: boolean }) => Promise<RunningDrill>

export const test = baseTest.extend<{ start: StartDrill }>({
  start: ({ page }, use) => use(async (calcType, options, { cfg, qa, title = '', sound = false } = {}) => {
    // If the test has already started a drill, reuse its page.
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
      advanceClockUntil: condition => expect(async () => {
        await page.clock.runFor(100)
        expect(typeof condition === 'function' ? await condition() : await condition.isVisible()).toBe(true)
      }).toPass({ intervals: [0] }),
      async typeAnswer(text) {
        for (const key of [...text, '确定'])
          await page.getByRole('button', { name: key, exact: true }).click()
      },
      questionArea: page.locator('.drill main'),
      getHostState: () => page.evaluate(() => ({ events: window.host.events, userAnswers: window.host.row!.qa.userAnswers, userAnswers1: window.host.row!.qa.userAnswers1 })),
    }
  }),
})
