/** Tests that the rounding instruction is shown in the drill, in the child's result and to the teacher. */
import type { TaskRow } from '../src/config/exercise'
import { answerQuestions, clickButtons, waitForDrill } from './drillActions'
import { signIn } from './signIn'
import { oralTask, publishHomework } from './testHomework'
import { expect, test } from './testSite'

const roundingInstruction = '保留2位小数'

const multiplicationTask: TaskRow = {
  mode: 'multidrillV2',
  title: '乘算综合',
  status: 'normal',
  data: {
    exerciseMode: 'multidrillV2',
    calcType: 'watchbeadcal',
    gameType: 'practice',
    numberOfQuestion: 3,
    options: { columnRow: 'row' },
    params: { calsName: '乘算综合', apiName: 'synthesisMultipliApi', apiParams: { params: {}, answerDecimalCount: 2 } },
  },
  exercise: { ...oralTask.exercise, questions: [['1.25', 'x1.05'], ['12.25', 'x1.02'], ['1.5', 'x3']], answers: ['1.31', '12.5', '4.5'] },
}

test('the rounding instruction is shown to the child and the teacher with each rounded answer, even if the child\'s answer is wrong', async ({ page }) => {
  await page.clock.install()
  await publishHomework(page, '小数乘法', multiplicationTask)
  await signIn(page)
  await page.getByRole('article').filter({ hasText: '小数乘法' }).getByRole('button').click()
  await page.getByRole('article').filter({ hasText: '乘算综合' }).getByRole('button').click()
  await waitForDrill(page)
  const instructionInDrill = page.locator('.drill').getByText(roundingInstruction)
  await expect(instructionInDrill).toBeVisible()
  await answerQuestions(page, '1.3125', '12.50')
  await expect(page.getByText('题数：3/3')).toBeVisible()
  await expect(instructionInDrill).toBeHidden()
  await answerQuestions(page, '4.50')

  const instructionPattern = new RegExp(roundingInstruction)
  const cards = page.getByRole('button', { name: /^\d .*答案：/ })
  await expect(cards).toHaveText([/1\.3125.*错误/, /正确/, /正确/])
  await expect(cards.filter({ hasText: instructionPattern })).toHaveCount(2)
  await cards.first().click()
  await expect(page.getByText(roundingInstruction).locator('visible=true')).toBeVisible()
  await clickButtons(page, '返回上一页', '返回', '确认')

  await signIn(page, 'teacher1')
  await page.getByRole('article').filter({ hasText: '小数乘法' }).getByRole('button').click()
  await clickButtons(page, '查看题目')
  await expect(cards.filter({ hasText: instructionPattern })).toHaveCount(2)
  await cards.first().click()
  await expect(page.getByText(roundingInstruction).locator('visible=true')).toBeVisible()
  await clickButtons(page, '返回上一页')
  await page.goBack()
  await page.getByText('未评').first().click()
  await page.getByRole('tab', { name: '全部题目' }).click()
  await expect(page.getByRole('button', { name: /学生答案/ })).toHaveText([/保留2位小数.*参考答案：1\.31/, /保留2位小数.*参考答案：12\.5/, /^(?!.*保留).*参考答案：4\.5/])
})
