/** Every way of asking, at its extreme settings: all of a question can be seen at once, and read. */
import type { Page } from '@playwright/test'
import type { Start } from './run'
import { expect } from '@playwright/test'
import { forgetStyle } from '../line'
import { test } from './run'

const phone = { width: 780, height: 360 }
const laptop = { width: 1366, height: 768 }

test.use({ viewport: phone, hasTouch: true })

const chain = (count: number, digits: number) => Array.from({ length: count }, (_, at) => (at % 3 === 1 ? '-' : '') + '9876543210987654'.slice(0, digits))
const product = ['987654321', 'x987654321']
const factors = ['98765', ...Array.from({ length: 8 }, () => 'x98765')]
const written = { isColumnRow: true }

const still = { rollupdirect: 'default', rollupduration: 15, imagestrokes: 0 }
const heard = { duration: 15, speechspeed: 1, isHideQuestion: true }
const flash = { disturb: 'none', stayduration: 10, duration: 0 }

/** `whole`: all of its numbers stand there. Otherwise one is up, or they pass by. */
const ways: [what: string, calcType: Parameters<Start>[0], options: object, question: string[], more?: { whole?: boolean, cfg?: object, twins?: boolean }][] = [
  ['看心算 横', 'watchheartcal', { ...still, columnRow: 'row' }, chain(18, 10), { whole: true }],
  ['看心算 竖', 'watchheartcal', { ...still, columnRow: 'column' }, chain(18, 10), { whole: true }],
  ['看心算 50笔', 'watchheartcal', { ...still, columnRow: 'column' }, chain(50, 5), { whole: true }],
  ['看心算 影像', 'watchheartcal', { ...still, columnRow: 'column', imagestrokes: 10 }, chain(10, 8)],
  ['看心算 滚动', 'watchheartcal', { ...still, rollupdirect: 'column' }, chain(10, 16)],
  ['能手鉴定 横', 'watchheartcal', { ...still, columnRow: 'row' }, chain(20, 8), { whole: true, cfg: written }],
  ['能手鉴定 竖', 'watchheartcal', { ...still, columnRow: 'column' }, chain(20, 8), { whole: true, cfg: written }],
  ['乘算 竖', 'watchheartcal', { ...still, columnRow: 'column' }, product, { whole: true, cfg: written }],
  ['多笔乘数', 'watchheartcal', still, factors, { whole: true, cfg: { isRepeatMulti: true } }],
  ['除算 竖', 'watchheartcal', { ...still, columnRow: 'column' }, ['987654321', '÷98765'], { cfg: written }],
  ['马拉松 横', 'marathon', { ...still, rollupdirect: 'row' }, chain(10, 10)],
  ['看珠算', 'watchbeadcal', { columnRow: 'row' }, chain(20, 8), { whole: true }],
  ['看珠算 横', 'watchbeadcal', { columnRow: 'row' }, chain(20, 6), { whole: true, cfg: written }],
  ['听心算', 'listenheartcal', { ...heard, showImage: true }, chain(1, 13), { whole: true }],
  ['听珠算 横', 'listenheartcal', { ...heard, columnRow: 'row' }, product, { whole: true, cfg: written }],
  ['闪电算 过程影像', 'lightningcal', { ...flash, showImage: true }, chain(2, 13)],
  ['闪电算 影像笔数', 'lightningcal', { ...flash, disturb: 'number', imagestrokes: 2 }, chain(2, 13)],
  ['闪电算 屏障', 'lightningcal', { ...flash, disturb: 'barrier' }, chain(2, 10)],
  ['闪电算 外放', 'lightningcal', { ...flash, disturb: 'exteriorRadiation' }, chain(2, 13)],
  ['闪电算 一脑双算', 'lightningcal', { ...flash, twins: true, showImage: true }, chain(2, 13), { twins: true }],
  ['闪电算 算式', 'lightningcal', { ...flash, columnRow: 'row' }, product, { whole: true, cfg: written }],
  ['画珠训练', 'drawbead', {}, chain(3, 5)],
]

/** The least size of digits and beads in pixels, all digits in their order, and what reaches out of the drill's room. */
function look(page: Page) {
  return page.locator('.drill main').evaluate((main) => {
    const room = main.getBoundingClientRect()
    const seen = { digits: Infinity, beads: Infinity, text: '', outside: [] as string[] }
    const check = (what: string, { left, right, top, bottom }: DOMRect, slack = 1) => {
      if (left < room.left - 1 || right > room.right + 1 || top < room.top - slack || bottom > room.bottom + slack)
        seen.outside.push(what)
    }
    const texts = document.createTreeWalker(main, NodeFilter.SHOW_TEXT)
    while (texts.nextNode()) {
      const text = texts.currentNode.textContent!
      const element = texts.currentNode.parentElement!
      if (!/\d/.test(text) || element.closest('.keypad'))
        continue
      const size = Number.parseFloat(getComputedStyle(element).fontSize) * element.getBoundingClientRect().width / element.offsetWidth
      seen.digits = Math.min(seen.digits, size)
      seen.text += text.replace(/\D/g, '')
      const range = document.createRange()
      range.selectNode(texts.currentNode)
      // A line is higher than its digits.
      check(text, range.getBoundingClientRect(), size / 5)
    }
    for (const bead of main.querySelectorAll('.abacus .bead:not(.unseen)')) {
      seen.beads = Math.min(seen.beads, bead.getBoundingClientRect().height)
      check('bead', bead.getBoundingClientRect())
    }
    return seen
  })
}

test('all of a question can be read on a phone and on a laptop, one drill after another', async ({ page, start }) => {
  test.setTimeout(300_000)
  for (const [what, calcType, options, question, { whole, cfg, twins } = {}] of ways) {
    await test.step(what, async () => {
      await page.setViewportSize(phone)
      const run = await start(calcType, options, { cfg, qa: { questions: [question], answers: ['1'], ...twins && { questions1: [question], answers1: ['1'] } } })
      await run.until(page.locator('.drill main').locator('.fitted, .run, .way, .abacus-box').first())
      // The phone is put away while the question stands there.
      for (const size of [phone, laptop]) {
        await page.setViewportSize(size)
        await expect(async () => {
          const { digits, beads, text, outside } = await look(page)
          expect(digits, `${what}: digits at ${size.width}`).toBeGreaterThanOrEqual(20)
          expect(beads, `${what}: beads at ${size.width}`).toBeGreaterThanOrEqual(12)
          if (whole)
            expect(text, what).toBe(question.join('').replace(/\D/g, ''))
          if (!('rollupdirect' in options) || options.rollupdirect === 'default')
            expect(outside, `${what}: outside at ${size.width}`).toEqual([])
        }).toPass({ timeout: 60_000 })
      }
    })
  }
})

test('a field of digits is there also on engines that can\'t register a size', async ({ page, start }) => {
  await forgetStyle(page, '@property')
  const run = await start('lightningcal', { ...flash, disturb: 'barrier' }, { qa: { questions: [['12', '13']], answers: ['25'] } })
  const field = page.locator('canvas').first()
  await run.until(field)
  await expect.poll(() => field.evaluate((field: HTMLCanvasElement) => field.getContext('2d')!.getImageData(0, 0, field.width, field.height).data.some(Boolean))).toBe(true)
})
