/**
 * Lists the functions, props and events that are used only by screens of other editions. These screens are in another
 * repository and import this source code, so everything that is listed here must stay and work.
 *
 * The desktop editions also use `config/service/desktopCalls` and some fields of the store. All other code without a
 * caller may be deleted.
 *
 * Form fields use `v-model`. The functions in `api` return only the `data` of a reply.
 */
import type Abacus from './components/baseComp/abacus/Abacus.vue'
import type PAbacus from './components/baseComp/abacus/PAbacus.vue'
import type Diploma from './components/baseComp/certificate/Diploma.vue'
import type ReportFunction from './components/baseComp/dialog/ReportFunction.vue'
import type RulesDialog from './components/baseComp/dialog/RulesDialog.vue'
import type SetPwdPopup from './components/baseComp/dialog/SetPwdPopup.vue'
import type Calc from './components/baseComp/drill/Calc.vue'
import type Equation from './components/baseComp/drill/Equation.vue'
import type InputUnit from './components/baseComp/drill/InputUnit.vue'
import type MultiDivisEquation from './components/baseComp/drill/MultiDivisEquation.vue'
import type PageSwitcher from './components/baseComp/drill/PageSwitcher.vue'
import type VictoryFail from './components/baseComp/drill/VictoryFail.vue'
import type InputAutocomplete from './components/baseComp/form/InputAutocomplete.vue'
import type InputNumber from './components/baseComp/form/InputNumber.vue'
import type InputPacker from './components/baseComp/form/InputPacker.vue'
import type Pagination from './components/baseComp/form/Pagination.vue'
import type SelectBox from './components/baseComp/form/SelectBox.vue'
import type Disturb from './components/student/disturb/index.vue'
import type ResultMain from './components/student/practice/ResultMain.vue'
import type FooterMain from './components/student/setup/FooterMain.vue'
import type ModeCfg from './components/student/setup/ModeCfg.vue'
import type RadarMap from './components/student/share/RadarMap.vue'
import type { dividedrillV2 } from './forms/dividedrillV2'
import type { multidrillV2 } from './forms/multidrillV2'
import type { plminusV2 } from './forms/plminusV2'
import type { AudioCtrl } from './utils/audios'
import type Ltjj from './views/student/ltjj/index.vue'

/** The other editions also use the two easier difficulty levels of this game. */
export { startGame as playLollipop } from './components/classroom/game/lollipop/play'
export { getNowDate } from './utils/dates'
export { iOS } from './utils/device'
export { rollTips } from './utils/drill/distraction'
/** The other editions also generate questions without a teaching order. This needs `utils/formulas/planned`. */
export { FormulasQAGenerator } from './utils/formulas'
export { formulasOrder } from './utils/formulas/planned/plannedRules'
export { getAudioBase64, getImageBlob } from './utils/media'
export { formatDecimal, numberFormatInfo, numMulti, numMulti1, parseDigitsFormas, thisBehindNumberFillZero, toPrecision } from './utils/numbers'
export { genQGroup } from './utils/questions/qgroup'
export { pickRandomItems as getArrayItems } from './utils/random'
export { isExist, randomNumList, uuid2 } from './utils/randomNumbers'
export { numAddID, numRemoveID } from './utils/repeatedValueTag'
export { calcTextRatio, getSubStr, replaceStr, rtrim } from './utils/texts'
export { throttle } from './utils/throttle'

/** Methods for sound that only the other editions call. */
export type Audio = Pick<AudioCtrl, 'getAudioSwitch' | 'importAudioRes' | 'pauseBgMusic' | 'soundSwitch'>

/** Type of the settings record of a drill form. The same record is saved in stored tasks. */
type RecordOf<Form extends (side: any) => { createRecord: () => unknown }> = ReturnType<ReturnType<Form>['createRecord']>
export type DividedrillV2Params = RecordOf<typeof dividedrillV2>
export type MultidrillV2Params = RecordOf<typeof multidrillV2>
export type PlminusV2Params = RecordOf<typeof plminusV2>

/** Names of a component's props and event listeners, such as "onChange". */
type Inputs<C> = C extends abstract new (...args: any) => { $props: infer Props } ? Named<Props>
  : C extends (props: infer Props, ...rest: any) => any ? Named<Props> : never

/** The explicitly declared keys of a type, without index signatures. */
type Named<T> = keyof { [Key in keyof T as string extends Key ? never : Key]: true }

/** Names of the methods that a component exposes to its parent, such as `select` in `ref.value.select()`. */
type Operations<C> = C extends abstract new (...args: any) => infer Instance ? keyof Instance
  : C extends (props: any, context: any, expose: (exposed: infer Exposed) => void, ...rest: any) => any ? keyof Exposed : never

/** Causes a compile error if the component no longer has one of the named props, events or methods. */
type Uses<C, Input extends Inputs<C>, Operation extends Operations<C> = never> = [Input, Operation]

export interface Components {
  Abacus: Uses<typeof Abacus, 'isDecimalsRound' | 'precision' | 'onInput'>
  /** The other editions also use the options of `parse`. */
  PAbacus: Uses<typeof PAbacus, 'isDrag' | 'onChangeCurrent'>
  ReportFunction: Uses<typeof ReportFunction, never, 'submit'>
  RulesDialog: Uses<typeof RulesDialog, 'contentType' | 'type'>
  SetPwdPopup: Uses<typeof SetPwdPopup, never, 'defaultPwdData' | 'resetPwdData' | 'submit'>
  Calc: Uses<typeof Calc, never, 'btnClick'>
  Equation: Uses<typeof Equation, 'delay' | 'height' | 'isTransition' | 'precision' | 'stop' | 'width' | 'onComplete', 'pause' | 'play'>
  InputUnit: Uses<typeof InputUnit, never, 'btnClick' | 'inputRem'>
  MultiDivisEquation: Uses<typeof MultiDivisEquation, 'fontNum'>
  PageSwitcher: Uses<typeof PageSwitcher, 'limit' | 'textColor' | 'onPagination'>
  VictoryFail: Uses<typeof VictoryFail, never, 'handleEmit'>
  InputAutocomplete: Uses<typeof InputAutocomplete, 'fetchSuggestions', 'focusInMethod' | 'handleClick' | 'handleDel'>
  InputNumber: Uses<typeof InputNumber, 'controls' | 'precision' | 'size' | 'skin' | 'stepStrictly' | 'onFocus' | 'onBlur', 'decrease' | 'focus' | 'increase' | 'select'>
  /** Screens of other editions call these methods to choose an example and to play or pause its demonstration. */
  Ltjj: Uses<typeof Ltjj, never, 'choose' | 'play' | 'pause'>
  /** `FooterMain` and `ModeCfg` also work without `asking`. Each then uses a settings record of its own. */
  FooterMain: Uses<typeof FooterMain, 'asking'>
  ModeCfg: Uses<typeof ModeCfg, 'asking'>
  ResultMain: Uses<typeof ResultMain, 'visibleOnlyErrorQu'>
  RadarMap: Uses<typeof RadarMap, 'className' | 'height' | 'width'>
  Disturb: Uses<typeof Disturb, 'delay' | 'isShowNumber' | 'radiationDistance' | 'stop'>
  Diploma: Uses<typeof Diploma, 'imgUrl' | 'useCustom' | 'onSelect' | 'onUpdate:imgUrl', 'getImgUrl'>
  InputPacker: Uses<typeof InputPacker, never, 'focusInMethod'>
  Pagination: Uses<typeof Pagination, 'background' | 'hidden' | 'layout' | 'pageSizes' | 'onUpdate:limit'>
  SelectBox: Uses<typeof SelectBox, 'onChange'>
}
