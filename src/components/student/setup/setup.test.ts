// @vitest-environment happy-dom
import type { SetupContext } from 'vue'
import type { DrillSetupState } from './useDrillSetup'
import type { CalcCfg } from '@/config/exercise'
import type { Form } from '@/forms/formTypes'
import { mount } from '@vue/test-utils'
import { cloneDeep } from 'es-toolkit'
import { beforeEach, expect, it, vi } from 'vitest'
import { h, reactive } from 'vue'
import * as questions from '@/api/questions'
import { createServiceModeSettings } from '@/config/trainingModes'
import { dbz, levelIdentify, levelSpecial, multidrillV2, plminusV2 } from '@/forms'
import { deviceQuestionModes, wholeQuestionModes } from '@/forms/modesAndMessages'
import { clickButtons, findButton } from '@/testing/buttons'
import DrillForm from './DrillForm.vue'
import DrillSetup from './DrillSetup.vue'
import FooterMain from './FooterMain.vue'
import ModeCfg from './ModeCfg.vue'
import { useDrillSetup } from './useDrillSetup'

const messages = vi.hoisted(() => [] as string[])
vi.mock('@/utils/notice', () => ({
  alert: (text: string) => messages.push(text),
  toast: (_: string, text: string) => messages.push(text),
}))
beforeEach(() => void (messages.length = 0))

// These parts of the screen need a real browser.
vi.mock('vue-router', async importOriginal => ({ ...await importOriginal<object>(), useRoute: () => ({ meta: {} }) }))
vi.mock('@/composables/useGoBack', () => ({ useGoBack: () => () => {} }))
vi.mock('./useFormScaledToPage', () => ({ useFormScaledToPage: () => 0 }))
vi.mock('@/components/baseComp/dialog/DialogShell.vue', () => ({ default: ({ visible }: { visible?: boolean }, { slots }: SetupContext) => visible ? slots.default?.() : [] }))

// The real component imports styles, which can't be loaded outside a browser.
vi.mock('@/components/baseComp/form/SelectBox.vue', () => ({ default: {} }))

it('shows default mode settings if the screen provides none', () => {
  const renderText = (v2: boolean) => mount(ModeCfg, { props: { v2, questions: { kind: 'chain', modes: v2 ? wholeQuestionModes : deviceQuestionModes, written: [], strokes: 2 } } }).text()
  expect(renderText(true)).toBe('看心算听心算看珠算听珠算算式类型横展示时长秒')
  expect(renderText(false)).toBe('看心算听心算闪电算马拉松看珠算是否滚动竖算式类型竖展示时长秒影像笔数')
  expect(mount(FooterMain).text()).toBe('练习竞技闯关')
})

it('shows the reason if no questions can be generated', async () => {
  vi.spyOn(questions, 'generateQuestions').mockRejectedValueOnce(new Error('没有这样的题目'))
  let setup: DrillSetupState<any>
  mount({
    setup() {
      setup = useDrillSetup(dbz('student'))
      return () => null
    },
  })
  await setup!.startDrill('practice')
  expect(messages).toEqual(['没有这样的题目'])
  expect(setup!.practice.currentView.value.view).toBe('main')
})

it('offers the training modes of the selected question type, and selects another mode if necessary', async () => {
  const form = plminusV2('student')
  const record = reactive(form.createRecord())
  const modeSettings = reactive(createServiceModeSettings())
  const page = mount(() => h(DrillForm<typeof record>, { form, record, modeSettings, questions: form.questions(record) }))
  const selectAndReadMode = async (name: string) => {
    await clickButtons(page, name)
    return modeSettings.mode
  }
  expect(await selectAndReadMode('画珠训练')).toBe('画珠训练')
  expect(await selectAndReadMode('随机题型')).toBe('画珠训练')
  expect(await selectAndReadMode('小数训练')).toBe('看心算')
  expect(findButton(page, '画珠训练')).toBeUndefined()
})

/** Clicks on the buttons of a set-up screen one after the other. Returns the configurations of the started drills. */
async function clickAndReadDrills(form: Form<any>, ...buttonNames: string[]) {
  const startedDrills: CalcCfg[] = []
  vi.spyOn(questions, 'generateQuestions').mockImplementation(async (drillConfig) => {
    startedDrills.push(cloneDeep(drillConfig))
    // Without questions, the form stays open.
    throw new Error('no questions')
  })
  const page = mount({ setup: () => ({ setup: useDrillSetup(form) }), render: ({ setup }: any) => h(DrillSetup, { setup }) })
  await clickButtons(page, ...buttonNames)
  return startedDrills
}

it('each start button starts its own type of drill, with the limits from its dialog', async () => {
  // The dialog of 练习 begins with 10 questions. "-10" leaves one question, because a drill needs at least one.
  const drills = await clickAndReadDrills(plminusV2('student'), '练习', '-10', '开始', '闯关', '+10', '开始', '竞技', '开始')
  expect(drills).toMatchObject([
    { gameType: 'practice', duration: 2, numberOfQuestion: 1 },
    { gameType: 'emigrated', duration: 12, lifeNumbers: 3 },
    { gameType: 'athletics', duration: 12 },
  ])
  expect(await clickAndReadDrills(levelIdentify(), '练习')).toMatchObject([{ gameType: 'practice' }])
})

it('doesn\'t start a drill without the necessary choices, and says what is missing', async () => {
  expect(await clickAndReadDrills(levelSpecial(), '练习', '开始')).toEqual([])
  expect(messages).toEqual(['需要选择附加项才能开始'])
  expect(await clickAndReadDrills(levelSpecial(), '加减', '练习', '开始')).toMatchObject([{ params: { spacial: ['plmin'] } }])
})

it('the layout of the questions follows the selected question type', async () => {
  expect(await clickAndReadDrills(multidrillV2('student'), '错位相加', '听心算', '练习', '开始')).toMatchObject([{ calcType: 'listenheartcal', options: { columnRow: 'column' } }])
})
