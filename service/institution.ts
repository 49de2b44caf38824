/**
 * Handlers for information about the school: contact details, privacy policy, and the modules that students can use.
 */
import type { Database } from './database'
import type { StudentHandlers, TeacherHandlers } from './handlerTypes'
import { applicationCards } from '@/config/drills'
import manifest from '../package.json' with { type: 'json' }
import { formatTimestamp } from './timestamps'
import { rejectRequest, validateOption } from './validation'

const schoolName = '小算珠珠心算学校'
const institution = {
  name: schoolName,
  personal_name: schoolName,
  personal_contact: '有问题请在工作日 9:00 至 18:00 致电学校',
}

export const contactDetails = { qrcode: '/pictures/qrcode.svg', contact_mobile: '400-000-0000' }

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

/** Modules that the school has bought: the cards of the screen 珠算应用 (abacus applications), and the games. */
const moduleNames = [...applicationCards.map(({ label }) => label), '启智游戏']

/** Teaching orders: the orders in which schools teach the formulas (口诀). */
const teachingOrders = ['组合分解·先加后减', '组合分解·加减交替', '进减口诀·加减交替', '进减口诀·先加后减', '去还口诀·加减交替', '去还口诀·先加后减']
/** The settings screen expects first all orders for the old formulas (经典), then those for the new formulas (新版). */
const actionOrders = ['经典', '新版'].flatMap(version => teachingOrders.map(teachingOrder => `${version}·${teachingOrder}`)).map((name, index) => ({ id: index + 1, name }))

export function createInstitutionHandlers(database: Database) {
  return {
    getPersonal: () => institution,
    // There is no newer app to download, so the service returns its own version and no download address.
    getVersion: () => ({ android: { version: manifest.version, url: '' }, ios: { version: manifest.version, url: '' } }),
    getActionLists: () => ({ list: actionOrders }),
    getPrivacy: () => ({ value: privacy }),
    getApplicationModular: () => ({ list: moduleNames.map(name => ({ name, is_show: true })) }),
    saveReport(user, request) {
      const selectText = validateOption(request.selectText, ['涉及未成年人'], '请选择举报类型')
      const reason = typeof request.reason === 'string' && request.reason.length <= 2000 ? request.reason : rejectRequest('举报内容最多2000个字')
      database.insert('reports', { account_id: user.id, selectText, reason, time: formatTimestamp() })
    },
  } satisfies Partial<StudentHandlers & TeacherHandlers>
}
