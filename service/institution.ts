/** What the institution tells its users: itself, its rules, the modules it has bought. */
import type { StudentHandlers, TeacherHandlers } from './handlers'
import type { State } from './state'
import { cards } from '@/config/drills'
import manifest from '../package.json' with { type: 'json' }
import { oneOf, refuse } from './check'
import { stamp } from './dates'

const name = '小算珠珠心算学校'
const institution = {
  name,
  personal_name: name,
  personal_contact: '有问题请在工作日 9:00 至 18:00 致电学校',
}

export const contact = { qrcode: '/pictures/qrcode.svg', contact_mobile: '400-000-0000' }

const privacy = `
<h3>这里保存什么</h3>
<p>本服务保存您的账号、姓名、头像、作业答案和成绩，用来布置和批改作业、显示学习记录。</p>
<h3>谁能看到</h3>
<p>只有您自己和您的任课老师能看到这些内容。我们不会把它们提供给其他人，也不会用于广告。</p>
<h3>儿童的信息</h3>
<p>不满十四周岁的学生请在家长同意后使用。家长可以随时请老师更正或删除孩子的资料。</p>
<h3>保存在哪里</h3>
<p>本地训练服务的全部数据只保存在运行它的这台电脑上。</p>
`.trim()

/** The cards of the student's hub, and the games of its menu. */
const modules = [...cards.map(({ label }) => label), '启智游戏']

/** The six teaching orders, first as the older drills know them, then as the newer ones do. */
const orders = ['组合分解·先加后减', '组合分解·加减交替', '进减口诀·加减交替', '进减口诀·先加后减', '去还口诀·加减交替', '去还口诀·先加后减']
const actionOrders = ['经典', '新版'].flatMap(type => orders.map(order => `${type}·${order}`)).map((name, at) => ({ id: at + 1, name }))

export function aboutInstitution(state: State) {
  return {
    getPersonal: () => institution,
    // The local service offers no download; whoever asks has the version it came with.
    getVersion: () => ({ android: { version: manifest.version, url: '' }, ios: { version: manifest.version, url: '' } }),
    getActionLists: () => ({ list: actionOrders }),
    getPrivacy: () => ({ value: privacy }),
    getApplicationModular: () => ({ list: modules.map(name => ({ name, is_show: true })) }),
    saveReport(who, sent) {
      const selectText = oneOf(sent.selectText, ['涉及未成年人'], '请选择举报类型')
      const reason = typeof sent.reason === 'string' && sent.reason.length <= 2000 ? sent.reason : refuse('举报内容最多2000个字')
      state.add('reports', { account_id: who.id, selectText, reason, time: stamp() })
    },
  } satisfies Partial<StudentHandlers & TeacherHandlers>
}
