import type { VNode } from 'vue'
import { expect, it, vi } from 'vitest'
import { closeComplaints, countPresses, settleComplaints, toast } from './index'

/** What stands on the page. */
const said = new Set<string>()
vi.mock('./message', () => ({
  ElMessage({ message }: { message: () => VNode }) {
    const words = message().children as string
    said.add(words)
    return { close: () => said.delete(words) }
  },
}))

let press = () => {}
vi.stubGlobal('addEventListener', (_: string, count: () => void) => press = count)
countPresses()

it('lets a complaint go with what it was about, and no sooner', async () => {
  press()
  await toast('warning', '请选勾选学生')
  // The same press may lead back to where that is put right.
  settleComplaints()
  expect([...said]).toEqual(['请选勾选学生'])
  press()
  settleComplaints()
  expect([...said]).toEqual([])

  await toast('warning', '请输入旧密码')
  press()
  await toast('warning', '请输入新密码')
  await toast('error', '点评失败，请稍后再试！')
  expect([...said]).toEqual(['请输入新密码', '点评失败，请稍后再试！'])
  press()
  await toast('success', '点评成功')
  press()
  settleComplaints()
  expect([...said]).toEqual(['点评成功'])
})

it('keeps a failure message while the user types or gets a warning, until the view is left', async () => {
  said.clear()
  await toast('error', '原密码错误')
  press()
  settleComplaints()
  await toast('warning', '密码不一致！')
  expect([...said]).toEqual(['原密码错误', '密码不一致！'])
  press()
  settleComplaints()
  expect([...said]).toEqual(['原密码错误'])
  closeComplaints()
  expect([...said]).toEqual([])
})

it('leaves what has been said again when it is taken back for the first time', async () => {
  const [first, again] = [await toast('error', '网络连接失败'), await toast('error', '网络连接失败')]
  first!()
  expect([...said]).toContain('网络连接失败')
  again!()
  expect([...said]).not.toContain('网络连接失败')
})
