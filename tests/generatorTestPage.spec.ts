import { signIn } from './signIn'
import { expect, test } from './testSite'

test('a developer generates questions on the test page', async ({ page }) => {
  await signIn(page, 'student1', 'test')
  const clickButton = (name: string) => page.getByRole('button', { name, exact: true }).click()
  const readLines = (pattern: RegExp) => page.locator('p, li').filter({ hasText: pattern }).allInnerTexts()

  await clickButton('加减算')
  const questions = (await readLines(/ = /)).map(line => line.split(' = '))
  expect(questions).toHaveLength(10)
  for (const [operands, answer] of questions)
    expect(operands!.split(',').reduce((total, operand) => total + Number(operand), 0)).toBe(Number(answer))

  await clickButton('单测参数2')
  for (const line of await readLines(/^-1=-10\+9/))
    expect(line).toMatch(/^-1=-10\+9: \d\d,-1 重生:\d+ 展题:1 结果: \d+ 位置:01 数值分布:\d+(,\d+){9}$/)
  await clickButton('重新初始化')
  expect(await readLines(/展题/)).toHaveLength(10 + 45)

  // The generator rejects the value 46. The old questions must stay visible.
  const formulaIndex = page.getByRole('group', { name: '口诀下标' }).getByRole('spinbutton')
  await formulaIndex.fill('46')
  await formulaIndex.blur()
  await clickButton('单测参数2')
  await expect(page.getByText('口诀下标只能是1到45')).toBeVisible()
  expect(await readLines(/位置/)).toHaveLength(10)
})
