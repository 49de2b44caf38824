/** Checks that long questions are large enough to read and fit on the screen, in every training mode. */
import type { Page } from '@playwright/test'
import type { StartDrill } from './drillFixture'
import { expect } from '@playwright/test'
import { disableCssFeature } from '../networkSimulation'
import { test } from './drillFixture'

const phone = { width: 780, height: 360 }
const tablet = { width: 1024, height: 768 }
const laptop = { width: 1366, height: 768 }
const monitor = { width: 1920, height: 1080 }
const board = { width: 3840, height: 2160 }

test.use({ viewport: phone, hasTouch: true })

const createOperands = (operandCount: number, digitCount: number) => Array.from({ length: operandCount }, (_, index) => (index % 3 === 1 ? '-' : '') + '9876543210987654'.slice(0, digitCount))
const product = ['987654321', 'x987654321']
const manyFactors = ['98765', ...Array.from({ length: 8 }, () => 'x98765')]
const wholeEquationCfg = { isColumnRow: true }

const stillOptions = { rollupdirect: 'default', rollupduration: 15, imagestrokes: 0 }
const speechOptions = { duration: 15, speechspeed: 1, isHideQuestion: true }
const flashOptions = { disturb: 'none', stayduration: 10, duration: 0 }

/**
 * `name`: the training mode. 横 means that the question is on one line, 竖 means in a column.
 * `whole`: whether all numbers of the question are visible at the same time.
 */
const cases: [name: string, calcType: Parameters<StartDrill>[0], options: object, question: string[], more?: { whole?: boolean, cfg?: object, twins?: boolean }][] = [
  ['看心算 横', 'watchheartcal', { ...stillOptions, columnRow: 'row' }, createOperands(18, 10), { whole: true }],
  ['看心算 竖', 'watchheartcal', { ...stillOptions, columnRow: 'column' }, createOperands(18, 10), { whole: true }],
  ['看心算 50笔', 'watchheartcal', { ...stillOptions, columnRow: 'column' }, createOperands(50, 5), { whole: true }],
  ['看心算 影像', 'watchheartcal', { ...stillOptions, columnRow: 'column', imagestrokes: 10 }, createOperands(10, 8)],
  ['看心算 滚动', 'watchheartcal', { ...stillOptions, rollupdirect: 'column' }, createOperands(10, 16)],
  ['能手鉴定 横', 'watchheartcal', { ...stillOptions, columnRow: 'row' }, createOperands(20, 8), { whole: true, cfg: wholeEquationCfg }],
  ['能手鉴定 竖', 'watchheartcal', { ...stillOptions, columnRow: 'column' }, createOperands(20, 8), { whole: true, cfg: wholeEquationCfg }],
  ['乘算 竖', 'watchheartcal', { ...stillOptions, columnRow: 'column' }, product, { whole: true, cfg: wholeEquationCfg }],
  ['多笔乘数', 'watchheartcal', stillOptions, manyFactors, { whole: true, cfg: { isRepeatMulti: true } }],
  ['除算 竖', 'watchheartcal', { ...stillOptions, columnRow: 'column' }, ['987654321', '÷98765'], { cfg: wholeEquationCfg }],
  ['马拉松 横', 'marathon', { ...stillOptions, rollupdirect: 'row' }, createOperands(10, 10)],
  ['看珠算', 'watchbeadcal', { columnRow: 'row' }, createOperands(20, 8), { whole: true }],
  ['看珠算 横', 'watchbeadcal', { columnRow: 'row' }, createOperands(20, 6), { whole: true, cfg: wholeEquationCfg }],
  ['听心算', 'listenheartcal', { ...speechOptions, showImage: true }, createOperands(1, 13), { whole: true }],
  ['听珠算 横', 'listenheartcal', { ...speechOptions, columnRow: 'row' }, product, { whole: true, cfg: wholeEquationCfg }],
  ['闪电算 过程影像', 'lightningcal', { ...flashOptions, showImage: true }, createOperands(2, 13)],
  ['闪电算 影像笔数', 'lightningcal', { ...flashOptions, disturb: 'number', imagestrokes: 2 }, createOperands(2, 13)],
  ['闪电算 屏障', 'lightningcal', { ...flashOptions, disturb: 'barrier' }, createOperands(2, 10)],
  ['闪电算 外放', 'lightningcal', { ...flashOptions, disturb: 'exteriorRadiation' }, createOperands(2, 13)],
  ['闪电算 一脑双算', 'lightningcal', { ...flashOptions, twins: true, showImage: true }, createOperands(2, 13), { twins: true }],
  ['闪电算 算式', 'lightningcal', { ...flashOptions, columnRow: 'row' }, product, { whole: true, cfg: wholeEquationCfg }],
  ['画珠训练', 'drawbead', {}, createOperands(3, 5)],
]

/**
 * Measures the displayed question. Returns the smallest size of its digits and beads in pixels, all digits as one text,
 * and the elements that extend beyond the question area.
 */
function measureQuestion(page: Page) {
  return page.locator('.drill main').evaluate((main) => {
    const area = main.getBoundingClientRect()
    const measured = { digits: Infinity, beads: Infinity, text: '', outside: [] as string[] }
    const checkPosition = (name: string, { left, right, top, bottom }: DOMRect, tolerance = 1) => {
      if (left < area.left - 1 || right > area.right + 1 || top < area.top - tolerance || bottom > area.bottom + tolerance)
        measured.outside.push(name)
    }
    const textNodes = document.createTreeWalker(main, NodeFilter.SHOW_TEXT)
    while (textNodes.nextNode()) {
      const text = textNodes.currentNode.textContent!
      const element = textNodes.currentNode.parentElement!
      if (!/\d/.test(text) || element.closest('.keypad'))
        continue
      const fontSize = Number.parseFloat(getComputedStyle(element).fontSize) * element.getBoundingClientRect().width / element.offsetWidth
      measured.digits = Math.min(measured.digits, fontSize)
      measured.text += text.replace(/\D/g, '')
      const range = document.createRange()
      range.selectNode(textNodes.currentNode)
      // The text box is higher than its digits, so it may extend beyond the area a little.
      checkPosition(text, range.getBoundingClientRect(), fontSize / 4)
    }
    for (const bead of main.querySelectorAll('.abacus .bead:not(.unseen)')) {
      measured.beads = Math.min(measured.beads, bead.getBoundingClientRect().height)
      checkPosition('bead', bead.getBoundingClientRect())
    }
    return measured
  })
}

/** Resizes the window, and advances the stopped clock until the page has adapted its scale to the new size. */
async function resizeWindow(page: Page, size: typeof phone) {
  await page.setViewportSize(size)
  await page.clock.runFor(20)
}

test('long questions of all training modes can be read on a phone and on a laptop', async ({ page, start }) => {
  test.setTimeout(300_000)
  for (const [name, calcType, options, question, { whole, cfg, twins } = {}] of cases) {
    await test.step(name, async () => {
      await page.setViewportSize(phone)
      const drill = await start(calcType, options, { cfg, qa: { questions: [question], answers: ['1'], ...twins && { questions1: [question], answers1: ['1'] } } })
      await drill.advanceClockUntil(page.locator('.drill main').locator('.fitted, .run, .way, .abacus-box').first())
      // The clock of the page is stopped, so the question stays visible while the window changes its size.
      for (const size of [phone, laptop]) {
        await resizeWindow(page, size)
        await expect(async () => {
          const { digits, beads, text, outside } = await measureQuestion(page)
          const isSumInColumns = await page.locator('.drill main .sum').isVisible()
          expect(digits, `${name}: digits at ${size.width}`).toBeGreaterThanOrEqual(isSumInColumns ? 18 : 20)
          expect(beads, `${name}: beads at ${size.width}`).toBeGreaterThanOrEqual(12)
          if (whole)
            expect(text, name).toBe(question.join('').replace(/\D/g, ''))
          if (!('rollupdirect' in options) || options.rollupdirect === 'default')
            expect(outside, `${name}: outside at ${size.width}`).toEqual([])
        }).toPass({ timeout: 60_000 })
      }
    })
  }
})

test('a sum of 10 numbers on a phone or 15 on a larger screen is in one column, and arrows connect the columns of a longer sum', async ({ page, start }) => {
  const sums = [
    { numbers: 10, digits: 6, size: phone, columns: 1 },
    { numbers: 15, digits: 8, size: tablet, columns: 1 },
    { numbers: 15, digits: 8, size: laptop, columns: 1 },
    { numbers: 15, digits: 2, size: monitor, columns: 1 },
    { numbers: 20, digits: 2, size: monitor, columns: 2 },
    { numbers: 50, digits: 2, size: board, columns: 4 },
    { numbers: 30, digits: 5, size: tablet, columns: 2 },
  ]
  for (const cfg of [{}, wholeEquationCfg]) {
    for (const { numbers, digits, size, columns } of sums) {
      await page.setViewportSize(size)
      const drill = await start('watchbeadcal', {}, { cfg, qa: { questions: [createOperands(numbers, digits)], answers: ['1'] } })
      const rows = page.locator('.drill main .sum > *')
      await drill.advanceClockUntil(rows.first())
      await expect.poll(() => rows.evaluateAll(rows => new Set(rows.map(row => Math.round(row.getBoundingClientRect().right))).size), `${numbers} numbers at ${size.width}`).toBe(columns)
    }
  }
  const arrow = await page.locator('.drill main .sum').evaluate(sum => getComputedStyle(sum).backgroundImage)
  expect(arrow).toContain('svg')
})

test('the distracting digits are also drawn in browsers that don\'t support `@property`', async ({ page, start }) => {
  await disableCssFeature(page, '@property')
  const drill = await start('lightningcal', { ...flashOptions, disturb: 'barrier' }, { qa: { questions: [['12', '13']], answers: ['25'] } })
  const field = page.locator('canvas').first()
  await drill.advanceClockUntil(field)
  await expect.poll(() => field.evaluate((field: HTMLCanvasElement) => field.getContext('2d')!.getImageData(0, 0, field.width, field.height).data.some(Boolean))).toBe(true)
})
