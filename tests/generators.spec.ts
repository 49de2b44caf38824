import { signIn } from './signIn'
import { expect, test } from './site'

test('a developer sees what the generators make', async ({ page }) => {
  await signIn(page, 'student1', 'test')
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click()
  const lines = (start: RegExp) => page.locator('p, li').filter({ hasText: start }).allInnerTexts()

  await press('加减算')
  const chains = (await lines(/ = /)).map(line => line.split(' = '))
  expect(chains).toHaveLength(10)
  for (const [operands, answer] of chains)
    expect(operands!.split(',').reduce((total, operand) => total + Number(operand), 0)).toBe(Number(answer))

  await press('单测参数2')
  for (const line of await lines(/^-1=-10\+9/))
    expect(line).toMatch(/^-1=-10\+9: \d\d,-1 重生:\d+ 展题:1 结果: \d+ 位置:01 数值分布:\d+(,\d+){9}$/)
  await press('重新初始化')
  expect(await lines(/展题/)).toHaveLength(10 + 45)

  // A setting that the engine refuses leaves what was made before.
  const index = page.getByRole('group', { name: '口诀下标' }).getByRole('spinbutton')
  await index.fill('46')
  await index.blur()
  await press('单测参数2')
  await expect(page.getByText('口诀下标只能是1到45')).toBeVisible()
  expect(await lines(/位置/)).toHaveLength(10)
})
