import { expect, it, vi } from 'vitest'
import { countPresses, settleComplaints, toast } from './index'

/** What stands on the page. */
const said = new Set<string>()
vi.mock('./message', () => ({
  ElMessage({ message }: { message: string }) {
    said.add(message)
    return { close: () => said.delete(message) }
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

  await toast('error', '点评失败，请稍后再试！')
  press()
  await toast('success', '点评成功')
  press()
  settleComplaints()
  expect([...said]).toEqual(['点评成功'])
})
