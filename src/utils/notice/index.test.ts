import type { VNode } from 'vue'
import { expect, it, vi } from 'vitest'
import { closeWarnings, closeWarningsAndErrors, startCountingUserInputs, toast } from './index'

/** Texts of the visible messages. */
const visibleTexts = new Set<string>()
vi.mock('./message', () => ({
  ElMessage({ message }: { message: () => VNode }) {
    const text = message().children as string
    visibleTexts.add(text)
    return { close: () => visibleTexts.delete(text) }
  },
}))

let pressKey = () => {}
vi.stubGlobal('addEventListener', (_: string, listener: () => void) => pressKey = listener)
startCountingUserInputs()

it('closes a warning after the user\'s next input, but not because of the input that caused it', async () => {
  pressKey()
  await toast('warning', '请选勾选学生')
  // The same key press may also focus the invalid field, so it must not close the warning.
  closeWarnings()
  expect([...visibleTexts]).toEqual(['请选勾选学生'])
  pressKey()
  closeWarnings()
  expect([...visibleTexts]).toEqual([])

  await toast('warning', '请输入旧密码')
  pressKey()
  await toast('warning', '请输入新密码')
  await toast('error', '点评失败，请稍后再试！')
  expect([...visibleTexts]).toEqual(['请输入新密码', '点评失败，请稍后再试！'])
  pressKey()
  await toast('success', '点评成功')
  pressKey()
  closeWarnings()
  expect([...visibleTexts]).toEqual(['点评成功'])
})

it('doesn\'t show a warning if the user corrects the mistake before the code of the messages is loaded', async () => {
  visibleTexts.clear()
  const showWarning = toast('warning', '请输入账号')
  pressKey()
  closeWarnings()
  await showWarning
  expect([...visibleTexts]).toEqual([])
})

it('keeps an error message while the user types or gets a warning, until the user leaves the view', async () => {
  visibleTexts.clear()
  await toast('error', '旧密码错误')
  pressKey()
  closeWarnings()
  await toast('warning', '密码不一致！')
  expect([...visibleTexts]).toEqual(['旧密码错误', '密码不一致！'])
  pressKey()
  closeWarnings()
  expect([...visibleTexts]).toEqual(['旧密码错误'])
  closeWarningsAndErrors()
  expect([...visibleTexts]).toEqual([])
})

it('keeps a repeated message visible if only its first call is closed', async () => {
  const [closeFirst, closeSecond] = [await toast('error', '网络连接失败'), await toast('error', '网络连接失败')]
  closeFirst!()
  expect([...visibleTexts]).toContain('网络连接失败')
  closeSecond!()
  expect([...visibleTexts]).not.toContain('网络连接失败')
})
