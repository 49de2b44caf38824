/** Single numbers, counting chains, two chains at once and drawn beads, with the clock under control. */
import type { Page } from '@playwright/test'
import type { QaInfo } from '../../src/config/exercise'
import type { Course, Start } from './run'
import { readFile } from 'node:fs/promises'
import { expect } from '@playwright/test'
import { expectCourse, test } from './run'

/**
 * With a regular expression, `toHaveText` looks for a match anywhere in the text, while a string
 * has to equal the whole text. One label is therefore enough to recognise the keypad among its
 * other keys.
 */
const keypad = /确定/
/**
 * The first number has 20 digits, more than a JavaScript `Number` holds exactly, so it has to stay
 * text on its way to the screen.
 */
const number = { questions: [['12345678901234567890'], ['7']] }

/**
 * Each course pairs a second with the text expected from then on. In the first row, the number
 * comes at 4.5 s and the keypad at 5 s, which is the duration of 0.5 s. In the shown chain, a
 * blank of 0.2 s (3 to 3.2) precedes 15, which stays for 0.8 s (3.2 to 4). The texts of two chains
 * are joined without a gap: -1,234 and 56.7 become -1,23456.7.
 */
const cases: [what: string, ...Parameters<Start>, course: Course][] = [
  ['a number that is shown', 'timer', { duration: '0.5' }, { qa: number }, [
    [3, '第1题'],
    [4.5, '12,345,678,901,234,567,890'],
    [5, keypad],
  ]],
  ['a number that is read, without sound', 'tingshuxieshu', { speed: 2, readTopicMode: 'join' }, { qa: number }, [
    [3, '第1题'],
    [4.5, keypad],
  ]],
  ['a number to be dialled', 'tingshubozhu', { duration: '2', speed: 2 }, { qa: { ...number, answers: ['12', '7'] } }, [
    [3, '请听题'],
    [5, keypad],
  ]],
  ['a number in beads', 'kanzhuxieshu', { duration: 1, graph: 'bead', isFlicker: true }, { qa: number }, [
    [3, '第1题'],
    [4.5, ''],
    [5.5, keypad],
  ]],
  ['a chain that is shown', 'dbz', { bType: 'kd', intervalDuration: 0.2, duration: 0.8 }, { qa: { questions: [['15', '-1', '+1234']] } }, [
    [3, ''],
    [3.2, '15'],
    [4, ''],
    [4.2, '-1'],
    [5, ''],
    [5.2, '1,234'],
    [6, keypad],
  ]],
  ['a chain that is read', 'dbz', { bType: 'td', intervalDuration: 0.5, speed: 'fast' }, { qa: { questions: [['15', '-1']] } }, [
    [3, ''],
    [3.5, keypad],
  ]],
  ['a fixed number that is read', 'dsjj', { bType: 'td', intervalDuration: 1, speed: 'fast' }, { qa: { questions: [['25', '+25', '+25']] } }, [
    [3, ''],
    [3.1, '请听题'],
    [4.6, keypad],
  ]],
  ['two chains', 'twins', { speed: 1 }, { qa: { questions: [['5', '-1234']], questions1: [['6', '56.7']] } }, [
    [3, ''],
    [4, '56'],
    [4.5, ''],
    [5.5, '-1,23456.7'],
    [6, keypad],
  ]],
]

for (const [what, calcType, options, more, course] of cases) {
  test(`each phase lasts as long as it should: ${what}`, async ({ start }) => {
    await expectCourse(await start(calcType, options, more), course)
  })
}

test('a drill that was left stands still', async ({ page, start }) => {
  // All rows share one page here. The seconds count from each new start, so `at(3.15)` can follow
  // the `at(60)` of the row before.
  for (const [what, calcType, options, more] of cases) {
    const { at, main, host } = await start(calcType, options, more)
    // In the middle of a phase, a timer is still pending: the shown chain, for example, is blank
    // and would show 15 at 3.2 s. If such a timer survived the click on 返回, the text would differ
    // at second 60.
    await at(3.15)
    await page.getByRole('button', { name: '返回' }).click()
    const left = await main.textContent()
    await at(60)
    expect(await main.textContent(), what).toBe(left)
    expect(await host(), what).toMatchObject({ events: ['back'], userAnswers: [] })
  }
})

test('a number among flickering digits stays as long as asked', async ({ page, start }) => {
  const run = await start('timer', { duration: 0.2, isDisturb: true }, { qa: { questions: [['123'], ['7']] } })
  const shown = page.getByText('123', { exact: true })
  // The number is due from 4.8 to 5 s. Looking 0.02 s before and after both ends limits its real
  // duration to between 0.16 and 0.24 s.
  for (const [second, count] of [[4.78, 0], [4.82, 1], [4.98, 1], [5.02, 0]] as const) {
    await run.at(second)
    await expect(shown, `${second} s`).toHaveCount(count)
  }
  await run.at(5.12)
  await expect(run.main).toHaveText(keypad)
})

test('a further pair of chains begins at once', async ({ start }) => {
  const run = await start('twins', { speed: 1 }, { qa: { questions: [['5'], ['7']], questions1: [['6'], ['8']], answers1: ['6', '8'] } })
  await run.at(5)
  // The first confirmed answer belongs to the first chain, the next one to the second chain. The
  // comma is only for display: 1234 is stored without it.
  await run.answer('1234')
  await expect(run.main).toContainText('1,234')
  await run.answer('6')
  await run.at(5.52)
  // 78 is the 7 of one chain beside the 8 of the other. They are visible about half a second after
  // the answers, so the 3 s before the first pair aren't repeated.
  await expect(run.main).toHaveText('78')
  expect(await run.host()).toMatchObject({ userAnswers: ['1234'], userAnswers1: ['6'] })
})

/**
 * The cast lets a row give only the fields it needs. The compiler then doesn't report the ones
 * left out.
 */
const info = (given: Partial<QaInfo>) => given as QaInfo

/**
 * Each expected entry is the end of a requested URL: a segment that depends on the speed (0 gives
 * 0.8, `fast` gives 1.5), then the spoken text. The first number is read without its plus, so +5,
 * +5 becomes 五, 加五. Staggered rows are read from `disCol`, which is why 加七 is expected although
 * `questions` has only two numbers.
 */
const readings: [what: string, ...Parameters<Start>, spoken: string[]][] = [
  ['as a whole', 'tingshuxieshu', { speed: 3, readTopicMode: 'join' }, { qa: { questions: [['305']] } }, ['1/第一题', '2/三百零五']],
  ['digit by digit', 'tingshubozhu', { duration: 0.1, speed: 0, readTopicMode: 'single', duboqu: true }, { qa: { questions: [['25']] } }, ['0.8/二五', '0.8/拨去']],
  ['in a run', 'dbz', { bType: 'td', intervalDuration: 0, speed: 'fast' }, { qa: { questions: [['+15', '+4', '-3']] } }, ['1.5/十五', '1.5/四', '1.5/减三']],
  ['plain, then with more digits', 'listenheartcal', { duration: 0, speechspeed: 3 }, {
    cfg: { params: { calsName: '扩位提速' } },
    qa: { questions: [['15', '-12']], qaInfo: [info({ contrast: { question: ['5', '-2'], answer: '3' } })] },
  }, ['1/第一题', '2/五', '2/减二', '1/扩位题', '2/十五', '2/减十二']],
  ['in staggered rows', 'listenheartcal', { duration: 0, speechspeed: 3 }, {
    cfg: { params: { calsName: '错位相加' } },
    qa: { questions: [['305', '12']], qaInfo: [info({ isDislocation: true, disCol: ['305', '12', '7'] })] },
  }, ['1/第一题', '1/错位相加', '2/三零五', '2/加一二', '2/加七']],
  ['again and again', 'dsjj', { bType: 'td', intervalDuration: 0, speed: 'celerity' }, { qa: { questions: [['+5', '+5']] } }, ['2/五', '2/加五']],
]

for (const [what, calcType, options, more, expected] of readings) {
  test(`numbers are read ${what}`, async ({ page, start }) => {
    const body = await readFile('public/pixi/gamesound/chaaa.mp3')
    const spoken: string[] = []
    // The route has to exist before `start`, or the first request could slip past it and be
    // missing from `spoken`.
    await page.route('**/tts/**', (route) => {
      spoken.push(/xf1\/(.*)\.mp3/.exec(decodeURIComponent(route.request().url()))![1]!)
      return route.fulfill({ body, contentType: 'audio/mpeg' })
    })
    const { main } = await start(calcType, options, { ...more, sound: true })
    // Audio plays in real time, which the controlled clock doesn't drive, so the clock runs on its
    // own from here.
    await page.clock.resume()
    await expect(main).toHaveText(keypad, { timeout: 20_000 })
    expect(spoken).toEqual(expected)
  })
}

/** Sets a digit on an abacus as a finger does. */
async function dial(page: Page, abacus: number, rod: number, digit: number) {
  // Bead 0 counts five, and clicking bead n of the others sets n ones: 7 clicks beads 0 and 2, 5
  // only bead 0, and 0 nothing. The rod must be empty beforehand, because nothing is cleared here.
  const beads = page.locator('.abacus-box').nth(abacus).locator('.bead-rod').nth(rod).locator('.bead')
  if (digit >= 5)
    await beads.nth(0).click()
  if (digit % 5)
    await beads.nth(digit % 5).click()
}

test('a dialled number counts from the marked rod, and a long one fits', async ({ page, start }) => {
  const long = '123456789012'
  const run = await start('tingshubozhu', { duration: 1, speed: 2 }, { qa: { questions: [['4712'], [long], ['1']], answers: ['4712', long, '1'] } })
  const confirm = page.getByRole('button', { name: '确定' })
  await run.at(4.1)
  await confirm.click()
  await expect(page.getByText('输入内容不能为空！')).toBeVisible()
  for (const [at, digit] of [...'4712'].entries())
    await dial(page, 0, 3 + at, Number(digit))
  await confirm.click()
  await run.at(4.2)
  await expect(run.main).toHaveText('请听题')

  await run.at(5.2)
  // Twelve digits fill the rods 1 to 12, so the ones rod has moved from index 6 to index 12.
  for (const [at, digit] of [...long].entries())
    await dial(page, 0, 1 + at, Number(digit))
  await confirm.click()
  await run.at(5.3)
  expect(await run.host()).toMatchObject({ userAnswers: ['4712', long] })
})

test('drawn beads are checked, looked through, and kept with their marks', async ({ page, start }) => {
  const run = await start('drawbead', {}, { cfg: { gameType: 'emigrated', duration: 2, lifeNumbers: 1 }, qa: { questions: [['12', '8', '-5'], ['10', 'x3', '÷4']], answers: ['15', '7.5'] } })
  const submit = page.getByRole('button', { name: '提交' })
  await run.at(3.1)
  await dial(page, 1, 0, 2)
  await expect(submit).toBeDisabled()
  await dial(page, 0, 0, 1)
  await dial(page, 0, 1, 2)
  // The running results are 12, 20 and 15. This 7 is therefore wrong and is stored as `f_7`, while
  // the other two get a `t`.
  await dial(page, 2, 1, 7)
  await submit.click()
  await run.at(4.5)
  await expect(page.getByRole('dialog', { name: '失败' })).toBeVisible()
  await run.at(4.7)
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(submit).toBeDisabled()
  await page.getByRole('button', { name: '下一题' }).click()

  // Five rods, three of them for decimals.
  await dial(page, 0, 0, 1)
  await dial(page, 1, 0, 3)
  await dial(page, 2, 1, 7)
  await dial(page, 2, 2, 5)
  await submit.click()
  await run.at(4.8)
  await expect(page.getByRole('dialog', { name: '胜利' })).toBeVisible()
  await run.at(6.3)
  await page.getByRole('button', { name: '结束答题' }).click()
  expect(await run.host()).toMatchObject({ events: [2], userAnswers: ['t_12__t_20__f_7', 't_10__t_30__t_7.5'] })
})
