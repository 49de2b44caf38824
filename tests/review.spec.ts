/** A teacher looks through the homework that was given. */
import type { Page } from '@playwright/test'
import { signIn } from './signIn'
import { expect, mishap, test } from './site'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const row = (page: Page, title: string) => page.getByRole('row').filter({ hasText: title })

test('a teacher opens the latest homework, sees who has done it, and reads its questions', async ({ page }) => {
  await signIn(page, 'teacher1')
  const cards = page.getByRole('article')
  await expect(cards).toHaveCount(3)
  await button(page, '下一页').click()
  await expect(page.getByRole('navigation', { name: '翻页' })).toHaveText(/^2 \//)
  const [title] = await cards.first().getByRole('heading').allTextContents()
  await cards.first().getByRole('button').click()
  await expect(page.getByRole('columnheader')).toHaveText(['学生', '完成时间', '错题数', '正确率', '作业点评'])
  const child = page.getByRole('row').nth(1)
  await child.getByText('未评').click()
  await expect(page.getByRole('tab', { name: '全部题目' })).toHaveAttribute('aria-selected', 'true')
  await page.getByRole('textbox', { name: '老师评语' }).fill('继续加油')
  await button(page, '发送评语').click()
  await expect(page.getByRole('alert').filter({ hasText: '点评成功' })).toBeVisible()
  await page.goBack()
  await expect(child).toContainText('已评')
  await button(page, '查看题目').click()
  await page.getByRole('button', { name: /^1 / }).first().click()
  await expect(page.getByRole('term')).toHaveText('答案：')

  // The phone's own key leads back one view at a time.
  for (const seen of [/题数：\d+ 题/, '完成时间', '最近作业']) {
    await page.goBack()
    await expect(page.getByText(seen).locator('visible=true').first()).toBeVisible()
  }
  await expect(cards.first()).toContainText(title!)
})

test('a teacher finds homework by its state and by a name, gives one again and takes one back', async ({ page }) => {
  await signIn(page, 'teacher1', 'teacher/chakanzuoye')
  await expect(page.getByRole('row')).toHaveCount(9)
  await button(page, '过期作业').click()
  await page.getByPlaceholder('请输入班级或学生姓名').fill('　没有这个人 ')
  await button(page, '搜索').click()
  await expect(page.getByRole('row')).toHaveCount(1)
  await page.getByPlaceholder('请输入班级或学生姓名').fill('')
  await button(page, '搜索').click()
  const title = '第7周 听数与写数'
  await mishap(page, '/homework/redoHomework', { code: 1 })
  await row(page, title).getByText('重做').click()
  await expect(page.getByRole('alert').filter({ hasText: '重新发布失败，请稍后再试！' })).toBeVisible()
  await row(page, title).getByText('重做').click()
  await expect(page.getByRole('alert').filter({ hasText: '已重新发布' })).toBeVisible()
  await row(page, title).first().getByText('撤销').click()
  await expect(page.getByRole('alert').filter({ hasText: '撤销成功' })).toBeVisible()
  await expect(page.getByRole('row').nth(1)).not.toContainText(title!)
})
