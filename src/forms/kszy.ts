/** Homework form of 口述作业 (oral task): the teacher describes in words what the child does without the application. */
import type { FormBase } from './formTypes'
import type { OralCfg } from '@/config/exercise'

export function kszy(): Omit<FormBase<OralCfg['options']>, 'mode'> {
  return {
    title: '口述作业',
    createRecord: () => ({ text: '' }),
    fields: [{
      path: 'text',
      kind: 'text',
      maxLength: 100,
      placeholder: '请输入家庭作业，100字符以内',
      read: text => text.trim(),
      show: text => text,
    }],
    findError: ({ text }) => text ? undefined : '请输入作业内容才可添加作业',
  }
}
