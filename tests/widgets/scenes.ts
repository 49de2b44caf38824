import type { Component } from 'vue'
import type { QaInfo } from '@/config/exercise'
import ReportFunction from '@/components/baseComp/dialog/ReportFunction.vue'
import RulesDialog from '@/components/baseComp/dialog/RulesDialog.vue'
import SetPwdPopup from '@/components/baseComp/dialog/SetPwdPopup.vue'
import Calc from '@/components/baseComp/drill/Calc.vue'
import DictateDialog from '@/components/baseComp/drill/DictateDialog.vue'
import Equation from '@/components/baseComp/drill/Equation.vue'
import FooterInfo from '@/components/baseComp/drill/FooterInfo.vue'
import InputUnit from '@/components/baseComp/drill/InputUnit.vue'
import MultiDivisEquation from '@/components/baseComp/drill/MultiDivisEquation.vue'
import PageSwitcher from '@/components/baseComp/drill/PageSwitcher.vue'
import VictoryFail from '@/components/baseComp/drill/VictoryFail.vue'
import InputAutocomplete from '@/components/baseComp/form/InputAutocomplete.vue'
import InputNumber from '@/components/baseComp/form/InputNumber.vue'
import Pagination from '@/components/baseComp/form/Pagination.vue'
import SelectBox from '@/components/baseComp/form/SelectBox.vue'

interface Scene {
  is: Component
  props: Record<string, unknown>
  /** Of the host's box, in design pixels. */
  width: number
  height: number
}

const long = '1234567890123456789012345'
const chain = ['12345', '-3', '5', '678.25']

/** The main area of a drill. */
const main = { width: 1720, height: 760 }
const equation = (props: object): Scene => ({ is: Equation, props: { color: '#ffffff', ...props }, ...main })
const written = (layout: string, value: string[], qaInfo?: object): Scene => ({ is: MultiDivisEquation, props: { layout, value, qaInfo }, ...main })
const fill = (key: string, o: string, t: string, tt: string, f = ''): Partial<QaInfo> => ({ isFill: true, format: '', fillCol: { o, t, tt, f, key: key as 'o', fs: '( )' } })
const keypad = (props: object): Scene => ({ is: InputUnit, props: { color: '#ffffff', ...props }, width: 1032, height: 700 })
const footer = (props: object): Scene => ({ is: FooterInfo, props: { totalQuNumber: 10, currentQuNumber: 3, duration: 2, ...props }, width: 1720, height: 160 })
const overlay = (props: object): Scene => ({ is: VictoryFail, props: { visible: true, ...props }, width: 100, height: 100 })

export const scenes: Record<string, Scene> = {
  stepper: { is: InputNumber, props: { modelValue: '70.26', max: 60, step: 0.5, stepStrictly: false, precision: 1, size: 'medium', skin: 'blue_direction' }, width: 300, height: 60 },
  picker: { is: SelectBox, props: { modelValue: 0, selectList: ['一年级', '二年级'].map((text, id) => ({ id, text })) }, width: 570, height: 60 },
  accounts: {
    is: InputAutocomplete,
    props: { value: 'm', fetchSuggestions: (query: string, deliver: (rows: object[]) => void) => deliver([{ value: `${query}ia`, password: '***' }]) },
    width: 700,
    height: 90,
  },
  pagesOfAnySize: { is: Pagination, props: { total: 450, page: 3, layout: 'sizes, prev, pager, next', pageSizes: [20, 50], background: false }, width: 1400, height: 80 },
  policyPicture: { is: RulesDialog, props: { visible: true, contentType: 'img' }, width: 100, height: 100 },
  report: { is: ReportFunction, props: { visible: true }, width: 100, height: 100 },
  password: { is: SetPwdPopup, props: { visible: true }, width: 100, height: 100 },
  equationStill: equation({ value: chain }),
  equationLong: equation({ value: Array.from({ length: 12 }, () => long) }),
  equationLine: equation({ value: chain, columnRow: 'row' }),
  equationLongLine: equation({ value: Array.from({ length: 12 }, () => '12345'), columnRow: 'row' }),
  equationPictures: equation({ value: chain, imagestrokes: 3 }),
  equationProduct: equation({ value: ['123', 'x45', '÷6'] }),
  equationDivision: equation({ value: ['4096', '÷8'] }),
  equationColumn: equation({ value: chain, layout: 'column', duration: 20 }),
  equationRow: equation({ value: chain, layout: 'row', duration: 20 }),
  equationWaiting: equation({ value: chain, layout: 'column', stop: true, delay: 2 }),
  equationAlone: equation({ value: chain, layout: 'row', isTransition: false }),
  keypad: keypad({}),
  keypadRemainder: keypad({ isShowRem: true }),
  keypadWholeRemainder: keypad({ isShowRem: true, remType: 1 }),
  footerPractice: footer({ gameType: 'practice' }),
  footerAthletics: footer({ gameType: 'athletics' }),
  footerLives: footer({ gameType: 'emigrated', lifeNumbers: 3 }),
  footerLong: footer({ gameType: 'emigrated', lifeNumbers: 5, totalQuNumber: 100, currentQuNumber: 1 }),
  footerLast: footer({ totalQuNumber: 100, currentQuNumber: 100, duration: 60 }),
  product: written('MultiCol', ['1234', 'x56']),
  productLine: written('MultiRow', ['1234', 'x56']),
  productLong: written('MultiRow', [long, `x${long}`]),
  productFill: written('MultiCol', ['7', 'x8'], fill('t', '7', '8', '56')),
  productStaggered: written('MultiCol', ['3', 'x4'], { isDislocation: true, disCol: ['12', '35', '08'] }),
  productStaggeredWide: { is: MultiDivisEquation, props: { layout: 'MultiCol', value: ['3', 'x4'], qaInfo: { isDislocation: true, disCol: ['12', '35', '08'] }, fontNum: 200 }, ...main },
  division: written('DivisCol', ['856', '÷8']),
  divisionFill: written('DivisCol', ['59', '÷7'], fill('o', '59', '7', '8', '3')),
  divisionStaggered: written('DivisCol', ['4096', '÷9'], { isDislocation: true, disCol: ['4096', '-36', '-49'] }),
  calc: { is: Calc, props: {}, width: 700, height: 460 },
  pages: { is: PageSwitcher, props: { page: 2, total: 5, limit: 3, textColor: '#d95358' }, width: 600, height: 100 },
  victory: overlay({ visibleTimerContainer: true, recordTimeCount: 61_005, historyMaxTimeCount: 59_999 }),
  fail: overlay({ value: 'fail' }),
  timeOver: overlay({ value: 'fail', visibleOptionsContainer: false, visibleMsgContainer: true, msgText: '时间到' }),
  oral: {
    is: DictateDialog,
    props: { visible: true, title: '口述作业', data: { id: 1, homework_content: { mode: 'kszy', data: { options: { text: '今天请在家里练习拨珠：<b>第一组</b> 1+2+3，做三遍，请爸爸妈妈看着你的手指。' } } } } },
    width: 100,
    height: 100,
  },
}
