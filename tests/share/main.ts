/**
 * Test page for the share poster. URL parameters:
 * - `tasks`: number of tasks in the homework
 * - `code`: URL of the QR code picture
 * - `chart`: shows only the accuracy chart
 * - `certificate`: shows certificates instead of the poster
 * - `theme`: `light` or `dark`
 */
import type { ShareParams } from '@/utils/canvas/poster'
import { createPinia } from 'pinia'
import { createApp, h, ref } from 'vue'
import Diploma from '@/components/baseComp/certificate/Diploma.vue'
import RadarMap from '@/components/student/share/RadarMap.vue'
import ShareMain from '@/components/student/share/ShareMain.vue'
import { usePageScaling } from '@/composables/usePageScaling'
import '@/style/index.css'

const query = new URLSearchParams(location.search)
localStorage.setItem('pageTheme', query.get('theme') ?? 'light')

const tasks: [label: string, value: string][] = [
  ['综合出题\n加减法 · 看心算', '85'],
  ['口诀训练\n看心算', '100'],
  ['级别出题\n12级 · 闪电算', '60'],
  ['乘算训练\n一位乘两位', '0'],
  ['打百子', '92'],
  ['口述作业', '75'],
  ['除算训练\n估商训练', '40'],
  ['加减综合\n均匀题型 · 听心算', '95'],
  ['画珠训练', '88'],
  ['基本功\n听数写数', '67'],
  ['定数加减', '79'],
  ['口诀出题\n10的分解 · 看心算', '100'],
]
const radarData = tasks.slice(0, Number(query.get('tasks') ?? 3)).map(([label, value]) => ({ label, value }))

const params: ShareParams = {
  userName: '林小满',
  pName: '小算珠珠心算学校',
  totalCount: 12,
  radarData,
  data: { homework: { title: '三年级二班周末口算练习' }, totalTime: 3725, totalSmallCount: 60, incorrectTotalCount: 9, correctRate: '85%' },
  qrcode: query.get('code') ?? '',
}

/**
 * Shows a certificate that isn't earned yet, and a second certificate that gets the picture of the first one. After a
 * tap on the second certificate, the text "true" means that it has used this picture and hasn't drawn a new one.
 */
function createCertificatePage() {
  const certificate = { name: '林小满', title: '速算小明星', description: '在新年比赛中荣获', conclusion: '特颁此证', institutionsName: '小算珠', date: '2026-12-24' }
  const emittedPicture = ref('')
  const selectedPicture = ref('')
  return () => [
    h(Diploma, { ...certificate, 'onUpdate:imgUrl': picture => emittedPicture.value = picture }),
    emittedPicture.value && h(Diploma, { ...certificate, 'imgUrl': emittedPicture.value, 'onUpdate:imgUrl': () => emittedPicture.value = 'drawn again', 'onSelect': picture => selectedPicture.value = picture }),
    h('output', selectedPicture.value && String(selectedPicture.value === emittedPicture.value)),
  ]
}

createApp({
  setup() {
    usePageScaling()
    if (query.has('certificate'))
      return createCertificatePage()
    return () => query.has('chart')
      ? h('div', { class: query.get('theme') === 'dark' ? '' : 'lightTheme', style: 'height: 62%; background: var(--ground); color: var(--text)' }, h(RadarMap, { height: '100%', data: radarData }))
      : h(ShareMain, { params })
  },
}).use(createPinia()).mount('#app')
