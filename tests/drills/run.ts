/** Runs a drill in a page whose clock the test moves. */
import type { Locator } from '@playwright/test'
import type { CalcCfg, CalcOptionsRow, ExerciseQa } from '../../src/config/exercise'
import { expect, test as site } from '../site'

interface Run {
  /** Goes on to so many seconds after the start. */
  at: (seconds: number) => Promise<void>
  answer: (text: string) => Promise<void>
  main: Locator
  host: () => Promise<{ events: unknown[], userAnswers: string[], userAnswers1: string[] }>
}

export type Start = (calcType: CalcCfg['calcType'], options: object, more?: { cfg?: Partial<CalcCfg>, qa?: Partial<ExerciseQa>, title?: string, sound?: boolean }) => Promise<Run>

export const test = site.extend<{ start: Start }>({
  start: ({ page }, use) => use(async (calcType, options, { cfg, qa, title = '', sound = false } = {}) => {
    await page.clock.install()
    await page.goto('/tests/drills/index.html')
    await page.waitForFunction(() => window.host)
    await page.clock.pauseAt(Date.now() + 60_000)
    await page.evaluate(([row, sound]) => window.host.start(row, { sound }), [{
      title,
      data: { exerciseMode: 'plminusV2', calcType, gameType: 'practice', numberOfQuestion: 2, options, ...cfg },
      qa: { questions: [['12', '-5', '1234'], ['7', '7']], answers: ['1241', '14'], userAnswers: [], questions1: [], answers1: [], userAnswers1: [], ...qa },
    } satisfies CalcOptionsRow, sound] as const)
    await page.locator('.drill').waitFor()

    let now = 0
    return {
      async at(seconds) {
        const ms = Math.round(seconds * 1000)
        await page.clock.runFor(ms - now)
        now = ms
      },
      async answer(text) {
        for (const key of [...text, '确定'])
          await page.getByRole('button', { name: key, exact: true }).click()
      },
      main: page.locator('.drill main'),
      host: () => page.evaluate(() => ({ events: window.host.events, userAnswers: window.host.row!.qa.userAnswers, userAnswers1: window.host.row!.qa.userAnswers1 })),
    }
  }),
})

/** What the main part of the screen shows from which second on. */
export type Course = [second: number, text: string | RegExp][]

/** What the main part of the screen shows just after a moment, and just before the next. */
export async function expectCourse({ at, main }: Run, course: Course) {
  for (const [index, [second, text]] of course.entries()) {
    await at(second + 0.02)
    await expect(main, `${second} s`).toHaveText(text)
    const next = course[index + 1]
    if (next) {
      await at(next[0] - 0.02)
      await expect(main, `before ${next[0]} s`).toHaveText(text)
    }
  }
}
