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
import Disturb from '@/components/student/disturb/index.vue'

interface Scene {
  is: Component
  props: Record<string, unknown>
  /** Width of the box around the component, in design pixels. */
  width: number
  /** Height of the box around the component, in design pixels. */
  height: number
}

const longNumber = '1234567890123456789012345'
const operands = ['12345', '-3', '5', '678.25']

/** Size of the question area of a drill, in design pixels. */
const drillAreaSize = { width: 1720, height: 760 }
const createEquationScene = (props: object): Scene => ({ is: Equation, props: { color: '#ffffff', ...props }, ...drillAreaSize })
/** Creates a scene with a written multiplication or division. */
const createWrittenScene = (layout: string, value: string[], qaInfo?: object): Scene => ({ is: MultiDivisEquation, props: { layout, value, qaInfo }, ...drillAreaSize })
/** Creates a fill-in question. `blank` is the missing number: `o` first operand, `t` second operand, `tt` result. */
const createFillInInfo = (blank: string, first: string, second: string, result: string, remainder = ''): Partial<QaInfo> => ({ isFill: true, format: '', fillCol: { o: first, t: second, tt: result, f: remainder, key: blank as 'o', fs: '( )' } })
const createKeypadScene = (props: object): Scene => ({ is: InputUnit, props: { color: '#ffffff', ...props }, width: 1032, height: 700 })
const createFooterScene = (props: object): Scene => ({ is: FooterInfo, props: { totalQuNumber: 10, currentQuNumber: 3, duration: 2, ...props }, width: 1720, height: 160 })
const createOverlayScene = (props: object): Scene => ({ is: VictoryFail, props: { visible: true, ...props }, width: 100, height: 100 })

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
  equationStill: createEquationScene({ value: operands }),
  equationLong: createEquationScene({ value: Array.from({ length: 12 }, () => longNumber) }),
  equationLine: createEquationScene({ value: operands, columnRow: 'row' }),
  equationLongLine: createEquationScene({ value: Array.from({ length: 12 }, () => '12345'), columnRow: 'row' }),
  equationPictures: createEquationScene({ value: operands, imagestrokes: 3 }),
  equationProduct: createEquationScene({ value: ['123', 'x45', '÷6'] }),
  equationDivision: createEquationScene({ value: ['4096', '÷8'] }),
  equationColumn: createEquationScene({ value: operands, layout: 'column', duration: 20 }),
  equationRow: createEquationScene({ value: operands, layout: 'row', duration: 20 }),
  equationWaiting: createEquationScene({ value: operands, layout: 'column', stop: true, delay: 2 }),
  equationAlone: createEquationScene({ value: operands, layout: 'row', isTransition: false }),
  keypad: createKeypadScene({}),
  keypadRemainder: createKeypadScene({ isShowRem: true }),
  keypadWholeRemainder: createKeypadScene({ isShowRem: true, remType: 1 }),
  footerPractice: createFooterScene({ gameType: 'practice' }),
  footerAthletics: createFooterScene({ gameType: 'athletics' }),
  footerLives: createFooterScene({ gameType: 'emigrated', lifeNumbers: 3 }),
  footerLong: createFooterScene({ gameType: 'emigrated', lifeNumbers: 5, totalQuNumber: 100, currentQuNumber: 1 }),
  footerLast: createFooterScene({ totalQuNumber: 100, currentQuNumber: 100, duration: 60 }),
  product: createWrittenScene('MultiCol', ['1234', 'x56']),
  productLine: createWrittenScene('MultiRow', ['1234', 'x56']),
  productLong: createWrittenScene('MultiRow', [longNumber, `x${longNumber}`]),
  productFill: createWrittenScene('MultiCol', ['7', 'x8'], createFillInInfo('t', '7', '8', '56')),
  productStaggered: createWrittenScene('MultiCol', ['3', 'x4'], { isDislocation: true, disCol: ['12', '35', '08'] }),
  productStaggeredWide: { is: MultiDivisEquation, props: { layout: 'MultiCol', value: ['3', 'x4'], qaInfo: { isDislocation: true, disCol: ['12', '35', '08'] }, fontNum: 200 }, ...drillAreaSize },
  division: createWrittenScene('DivisCol', ['856', '÷8']),
  divisionFill: createWrittenScene('DivisCol', ['59', '÷7'], createFillInInfo('o', '59', '7', '8', '3')),
  divisionStaggered: createWrittenScene('DivisCol', ['4096', '÷9'], { isDislocation: true, disCol: ['4096', '-36', '-49'] }),
  flashedNumber: { is: Disturb, props: { value: '123', stayDuration: 60 }, ...drillAreaSize },
  calc: { is: Calc, props: {}, width: 700, height: 460 },
  pages: { is: PageSwitcher, props: { page: 2, total: 5, limit: 3, textColor: '#d95358' }, width: 600, height: 100 },
  victory: createOverlayScene({ visibleTimerContainer: true, recordTimeCount: 61_005, historyMaxTimeCount: 59_999 }),
  fail: createOverlayScene({ value: 'fail' }),
  timeOver: createOverlayScene({ value: 'fail', visibleOptionsContainer: false, visibleMsgContainer: true, msgText: '时间到' }),
  oral: {
    is: DictateDialog,
    props: { visible: true, title: '口述作业', data: { id: 1, homework_content: { mode: 'kszy', data: { options: { text: '今天请在家里练习拨珠：<b>第一组</b> 1+2+3，做三遍，请爸爸妈妈看着你的手指。' } } } } },
    width: 100,
    height: 100,
  },
}
