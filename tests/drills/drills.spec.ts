/** Drills as a student meets them, with the clock under control: what shows when, and what is left afterwards. */
import type { Course, Start } from './run'
import { readFile } from 'node:fs/promises'
import { expect } from '@playwright/test'
import { expectCourse, test } from './run'

const keypad = /确定/

const cases: [what: string, ...Parameters<Start>, course: Course][] = [
  ['flashed numbers', 'lightningcal', { disturb: 'none', stayduration: 1, duration: '1.5' }, {}, [
    [0, '3'],
    [1, '2'],
    [2, '1'],
    [3, '第1题'],
    [4, '12'],
    [5, ''],
    [6.5, '-5'],
    [7.5, ''],
    [9, '1,234'],
    [10, ''],
    [11, keypad],
  ]],
  ['two streams', 'lightningcal', { disturb: 'none', stayduration: 1, duration: 0, twins: true }, { qa: { questions: [['5', '5']], questions1: [['6', '-7']] } }, [
    [3, '第1题'],
    [4, '56'],
    [5, '5-7'],
    [7, /左：.*右：.*确定/],
  ]],
  ['rows that roll by', 'lightningcal', { disturb: 'roll', stayduration: 1, rollupduration: 1, duration: 0 }, { qa: { questions: [['5', '-7']] } }, [
    [3, '第1题'],
    [4.5, /^[\d.]{22}$/],
    [9.5, keypad],
  ]],
  ['a flashed product', 'lightningcal', { disturb: 'none', stayduration: 1, duration: 1.5, columnRow: 'row' }, { qa: { questions: [['12', 'x3']] } }, [
    [4, '12×3='],
    [7.5, keypad],
  ]],
  ['a still chain', 'watchheartcal', { rollupdirect: 'default', columnRow: 'row', rollupduration: '4' }, {}, [
    [3, '第1题'],
    [4.5, '12-5+1,234'],
    [8.5, keypad],
  ]],
  ['a watched product', 'watchheartcal', { rollupdirect: 'column', columnRow: 'row', rollupduration: 4 }, { qa: { questions: [['12', '÷3']] } }, [
    [4.5, '12÷3='],
    [8.8, keypad],
  ]],
  ['an exam', 'marathon', { rollupdirect: 'column', columnRow: 'column', rollupduration: 1 }, { qa: { questions: [['12', 'x3']] }, title: '级别出题 · 等级鉴定' }, [
    [4.5, '12×3='],
    [5.8, keypad],
  ]],
  ['an equation beside the keypad', 'watchbeadcal', { columnRow: 'row' }, {}, [
    [3, '第1题'],
    [4, /^12-51,234.*确定/],
  ]],
  ['a question that is heard', 'listenheartcal', { duration: 1.2, speechspeed: 1, isHideQuestion: true }, {}, [
    [3, '第1题'],
    [5, '12'],
    [6.05, '-5'],
    [7.1, '1,234'],
    [8.1, keypad],
  ]],
]

for (const [what, calcType, options, more, course] of cases) {
  test(`each phase lasts as long as it should: ${what}`, async ({ start }) => {
    await expectCourse(await start(calcType, options, more), course)
  })
}

const appearances: [what: string, options: object, comes: number, goes: number][] = [
  ['over flickering digits', { disturb: 'number' }, 5.05, 5.9],
  ['within a field of digits', { disturb: 'barrier' }, 4.75, 5.75],
  ['drifting out', { disturb: 'insideRadiation' }, 5.15, 6.3],
  ['drifting in', { disturb: 'exteriorRadiation' }, 5.15, 6.3],
  ['beside another in place of rolling rows, until the next', { disturb: 'roll', twins: true }, 4.75, 7.3],
]

for (const [what, options, comes, goes] of appearances) {
  test(`a number comes up ${what}, and goes`, async ({ page, start }) => {
    const run = await start('lightningcal', { stayduration: 1, duration: 1.5, ...options }, { qa: { questions1: [['56', '7', '8']] } })
    const number = page.getByText('12', { exact: true })
    for (const [second, count] of [[comes - 0.02, 0], [comes + 0.02, 1], [goes - 0.02, 1], [goes + 0.02, 0]] as const) {
      await run.at(second)
      await expect(number, `${second} s`).toHaveCount(count)
    }
  })
}

test('answers are kept as typed, two wrong ones cost one life, and the last question none', async ({ page, start }) => {
  const run = await start('lightningcal', { disturb: 'none', stayduration: 0.5, duration: 0, twins: true }, {
    cfg: { gameType: 'emigrated', lifeNumbers: 2, duration: 5 },
    qa: { questions: [['1'], ['2']], answers: ['1', '2'], questions1: [['3'], ['4']], answers1: ['3', '4'] },
  })
  await run.at(5)
  await run.answer('')
  await expect(page.getByText('输入内容不能为空！')).toBeVisible()
  await run.answer('1234.50')
  await expect(run.main).toContainText('左：1,234.50')
  await run.answer('8')
  await expect(page.locator('.overlay')).toBeVisible()
  await run.at(5.6)
  await expect(run.main).toHaveText('第2题')
  await expect(page.getByRole('img', { name: '剩余生命：1' })).toBeVisible()
  await run.at(7.6)
  await run.answer('9')
  await run.answer('9')
  await run.at(8.2)
  expect(await run.host()).toEqual({ events: [4], userAnswers: ['1234.50', '9'], userAnswers1: ['8', '9'] })
})

test('the last life and the time limit end a drill after their message', async ({ page, start }) => {
  const run = await start('watchbeadcal', { columnRow: 'row' }, { cfg: { gameType: 'emigrated', lifeNumbers: 1, duration: 0.1 } })
  await run.at(5)
  await run.answer('1')
  await run.at(5.6)
  await expect(page.getByRole('dialog')).toHaveText('再接再厉哦')
  await run.at(7.1)
  expect(await run.host()).toMatchObject({ events: [1], userAnswers: ['1'] })

  const late = await start('listenheartcal', { duration: 60 }, { cfg: { gameType: 'athletics', duration: 0.1 } })
  await late.at(10.1)
  await expect(page.getByRole('dialog')).toHaveText('时间到')
  expect(await late.host()).toMatchObject({ events: [] })
  await late.at(11.6)
  expect(await late.host()).toMatchObject({ events: [6] })
})

test('a question is read in its order; whoever leaves hears no more of it', async ({ page, start }) => {
  const clip = await readFile('public/pixi/gamesound/chaaa.mp3')
  const spoken: string[] = []
  await page.route('**/tts/**', async (route) => {
    const text = decodeURIComponent(route.request().url().split('/').at(-1)!)
    spoken.push(text)
    // The last one never comes.
    if (!text.startsWith('加'))
      await route.fulfill({ body: clip, contentType: 'audio/mpeg' })
  })
  await start('listenheartcal', { duration: 0, speechspeed: 3 }, { sound: true, qa: { questions: [['12', '-5', '1234', '7']] } })
  await page.clock.resume()
  await expect.poll(() => spoken, { timeout: 20_000 }).toEqual(['第一题.mp3', '十二.mp3', '减五.mp3', '加一千二百三十四.mp3'])

  const dropped = page.waitForEvent('requestfailed')
  await page.getByRole('button', { name: '返回' }).click()
  await dropped
  await page.clock.runFor(60_000)
  expect(spoken).toHaveLength(4)
})
