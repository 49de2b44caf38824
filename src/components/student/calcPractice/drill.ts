/**
 * Runs one drill: countdown, questions, answers and end. `DrillScreen` displays the drill.
 *
 * Each type of drill has a folder with the name of its `calcType`. The `index.vue` in this folder runs the drill in
 * practice and in homework. It contains a function that asks one question, and a template that displays the question:
 *
 *     <script setup lang="ts">
 *     const { data } = defineProps<{ data: CalcOptionsRow }>()
 *
 *     async function askQuestion(drill: Drill) {
 *       await drill.announceQuestion(1.5)             // shows and speaks "第3题" (question 3)
 *       drill.showOperand()                           // shows the template below
 *       drill.playClip('chaaa')
 *       await drill.wait(data.data.options.duration)
 *       return drill.askForAnswers()                  // shows the answer box and the keypad
 *     }
 *     </script>
 *
 *     <template>
 *       <DrillScreen v-slot="{ drill }" :data :ask-question>
 *         <p class="large">{{ formatOperandForDisplay(drill.operands[0]) }}</p>
 *       </DrillScreen>
 *     </template>
 *
 * When the drill ends, the function never continues after its current `await`. So it doesn't need to check whether the
 * drill is still running. The events `back` and `endcalc` come from `DrillScreen` and don't need to be forwarded.
 */
import type { CalcOptionsRow, QaInfo } from '@/config/exercise'
import type { QuestionPhase } from '@/utils/drill/localStorageFlags'
import { AudioCtrl } from '@/utils/audios'
import { alwaysRunningClock } from '@/utils/clock'
import { getLocalStorageFlagNames, getLocalStorageFlags } from '@/utils/drill/localStorageFlags'
import { hasSameValue } from '@/utils/drill/typedAnswers'
import { Lifetime } from '@/utils/lifetime'
import { toast } from '@/utils/notice'
import { getRoundingHint } from '@/utils/questions/rounding'
import { convertSound } from '@/utils/spokenNumbers'
import { storage } from '@/utils/storage'

/** Asks one question. Returns whether the answer is right. A wrong answer costs a life if the drill has lives. */
export type AskQuestion = (drill: Drill) => Promise<boolean>

interface AnswerBox {
  /** List of the question set in which the typed answer is stored. Default: `userAnswers`. */
  userAnswersKey?: 'userAnswers' | 'userAnswers1'
  /** Default: the answer from the question set. */
  expectedAnswer?: string
  label?: string
  /** URL of a picture beside the answer box. */
  picture?: string
}

type EndType = 'end' | 'time' | 'life'

/** Parts of the screen that a drill uses. */
interface DrillScreenParts {
  /** Lifetime of the drill. */
  life: Lifetime
  /** Shows the loading overlay. Returns a function that hides it again. */
  showLoadingOverlay: () => () => void
  /** Returns the footer, which contains the clock and the lives. Null if the footer isn't mounted. */
  getFooter: () => { createRecordTimer: () => void, clearRecordTimer: () => void, endTime: () => void, minusLifeNumber: () => boolean } | null
  getKeypad: () => { emptyVal: () => void } | null
  /** Called once when the drill has ended. `seconds` is the time that the drill took. */
  onEnd: (seconds: number) => void
}

const endMessages = { time: '时间到', life: '再接再厉哦' }

/** A running drill: the state that the screen displays, and the functions that a drill needs to ask a question. */
export class Drill {
  /** Countdown value: 3, 2, 1. At 0, the first question begins. */
  ready = 3
  /** Current phase of the question. Decides what the screen displays. */
  loopStatus: Exclude<QuestionPhase, 'next'> = 'number'
  questionIndex = 0
  /** Index of the current operand. */
  questionListIndex = 0
  answerBoxes: AnswerBox[] = []
  /** Index of the answer box that gets the next answer. */
  focusInput = 0
  /** True from the last answer to a question until the next question begins. Further answers are ignored. */
  isLockUp = false
  /** Whether an operand of this question couldn't be read aloud. The operands are then displayed instead. */
  hasSpeechFailed = false
  /** Picture and message that cover the screen for a short time, for example when the time has run out. */
  resultOverlay?: { type: 'victory' | 'fail', message: string }

  /** Number of operands shown so far. Used as a `key`, so that each operand is animated, even if two are equal. */
  shownOperandCount = 0

  private resolveAnswers: () => void = () => {}
  private hideLoadingOverlay: () => void = () => {}
  /** Lifetime of the questions. If time or lives run out, it ends before the drill, which still shows a message. */
  private readonly questionsLife: Lifetime
  /**
   * Lifetime of the waits after the last answer. Its timers also run while the page is hidden, so that the result is
   * saved even if the child puts the device away.
   */
  private readonly endingLife: Lifetime

  constructor(readonly row: CalcOptionsRow, private readonly screenParts: DrillScreenParts) {
    this.questionsLife = new Lifetime(screenParts.life)
    this.endingLife = new Lifetime(screenParts.life, alwaysRunningClock)
  }

  get operands(): string[] {
    return this.row.qa.questions[this.questionIndex] ?? []
  }

  private get isLastQuestion() {
    return this.questionIndex === this.row.qa.questions.length - 1
  }

  get questionInfo(): QaInfo | undefined {
    return this.row.qa.qaInfo?.[this.questionIndex]
  }

  /**
   * Instruction such as 保留2位小数 (keep 2 decimals). Undefined if the answer isn't rounded. If two questions are asked at
   * the same time, the instruction applies to both.
   */
  get roundingHint(): string | undefined {
    const { qa, data } = this.row
    const index = this.questionIndex
    return getRoundingHint(data, qa.questions[index], qa.answers[index]) ?? getRoundingHint(data, qa.questions1[index], qa.answers1[index])
  }

  wait(seconds: number): Promise<void> {
    return this.questionsLife.wait(seconds * 1000)
  }

  /** Waits until the screen is updated, then for `seconds`. So a slow device also shows a number for its full time. */
  async waitFromNextFrame(seconds: number): Promise<void> {
    await this.questionsLife.unlessEnded(new Promise(requestAnimationFrame))
    await this.wait(seconds)
  }

  /** Waits for a promise, for example until an animation has finished. Never resolves if the drill ends first. */
  waitFor(promise: Promise<void>): Promise<void> {
    return this.questionsLife.unlessEnded(promise)
  }

  /** Plays a short sound. "chaaa": click when a number appears. "dududoo": countdown before the first question. */
  playClip(clipName: string): void {
    void AudioCtrl.getAC().sound(clipName)
  }

  /** Speaks a text and waits until it is finished. Returns false if the text couldn't be played. */
  speak(text: string, speechRate = 1): Promise<boolean> {
    return AudioCtrl.getAC().speak([...text], this.questionsLife, speechRate)
  }

  /**
   * Reads an operand aloud. If the sound fails, this operand and the rest of the question are displayed instead, for
   * about as long as the speech would take.
   */
  async speakOperand(spokenOperand: string, speechRate = 1): Promise<void> {
    if (!this.hasSpeechFailed) {
      if (await this.speak(spokenOperand, speechRate))
        return
      this.hasSpeechFailed = true
      toast('warning', '声音没有播出来，请看题目')
    }
    await this.wait(1 + spokenOperand.length / 4 / speechRate)
  }

  /** Shows and speaks the number of the question, then speaks `extraText`. Takes at least `minSeconds`. */
  async announceQuestion(minSeconds: number, extraText = ''): Promise<void> {
    this.enterPhase('number')
    const speakNumber = async () => {
      await this.speak(`第${convertSound(this.questionIndex + 1)}题`)
      if (extraText)
        await this.speak(extraText)
    }
    await Promise.all([this.wait(minSeconds), speakNumber()])
  }

  /** Waits before an operand. Meanwhile, `loopStatus` is "gap", so that the template can hide the previous operand. */
  pauseBeforeOperand(seconds: number): Promise<void> {
    this.enterPhase('gap')
    return this.wait(seconds)
  }

  /** Displays the template of the drill, which shows this operand or the whole question. */
  showOperand(operandIndex = 0): void {
    this.questionListIndex = operandIndex
    this.shownOperandCount++
    this.enterPhase('operand')
  }

  /**
   * Shows the answer boxes, waits until all are filled, and then waits for `delay` seconds. Returns whether all answers
   * are right.
   */
  async askForAnswers(boxes: AnswerBox[] = [{}], delay = 0.5): Promise<boolean> {
    this.answerBoxes = boxes
    this.focusInput = 0
    this.enterPhase('answer')
    await new Promise<void>(resolve => this.resolveAnswers = resolve)
    await (this.isLastQuestion ? this.endingLife : this.questionsLife).wait(delay * 1000)
    const { qa } = this.row
    return boxes.every(({ userAnswersKey = 'userAnswers', expectedAnswer }) => {
      const expectedAnswers = userAnswersKey === 'userAnswers' ? qa.answers : qa.answers1
      return hasSameValue(qa[userAnswersKey][this.questionIndex] ?? '', expectedAnswer ?? expectedAnswers[this.questionIndex] ?? '')
    })
  }

  /** Stores the typed answer, and activates the next answer box. */
  submitAnswer(typedAnswer: string) {
    if (this.isLockUp || this.questionsLife.hasEnded)
      return
    if (!typedAnswer)
      return toast('warning', '输入内容不能为空！')
    this.row.qa[this.answerBoxes[this.focusInput]?.userAnswersKey ?? 'userAnswers'][this.questionIndex] = typedAnswer
    this.screenParts.getKeypad()?.emptyVal()
    this.focusInput++
    if (this.focusInput < this.answerBoxes.length)
      return
    this.isLockUp = true
    this.hideLoadingOverlay = this.screenParts.showLoadingOverlay()
    this.resolveAnswers()
  }

  /** Covers the screen with the victory picture or the failure picture for 1.5 s. */
  async showResultOverlay(type: 'victory' | 'fail', message = ''): Promise<void> {
    const newOverlay = { type, message }
    this.resultOverlay = newOverlay
    await this.endingLife.wait(1500)
    if (this.resultOverlay === newOverlay)
      this.resultOverlay = undefined
  }

  /** Shows the countdown, then asks all questions. */
  async run(askQuestion: AskQuestion): Promise<void> {
    const { life, getFooter } = this.screenParts
    const { qa: { questions }, data: { calcType, gameType } } = this.row
    getLocalStorageFlagNames(calcType).forEach(name => storage.removeItem(name))
    life.onEnd(() => {
      AudioCtrl.getAC().stopSound()
      getFooter()?.clearRecordTimer()
      this.hideLoadingOverlay()
    })
    if (!questions.length || questions.some(operands => !operands.length))
      return this.endcalc(0, 'end')

    this.playClip('dududoo')
    for (; this.ready; this.ready--)
      await this.wait(1)
    // The first second of the first question isn't counted. After it, even a slow device displays the clock.
    life.runAfter(1000, () => getFooter()?.createRecordTimer())

    for (;;) {
      const isRight = await askQuestion(this)
      if (this.isLastQuestion)
        return getFooter()?.endTime()
      if (gameType === 'emigrated' && !isRight) {
        // If this was the last life, the footer has already ended the drill.
        if (getFooter()?.minusLifeNumber())
          return this.hideLoadingOverlay()
        this.playClip('fail')
      }
      this.questionIndex++
      this.questionListIndex = 0
      this.hasSpeechFailed = false
      this.writePhaseFlags('next')
      this.isLockUp = false
      this.hideLoadingOverlay()
    }
  }

  /**
   * Ends the drill. `seconds` is the time that the drill took. `type` is the reason: "end" after the last question,
   * "time" if the time has run out, and "life" if no life is left.
   */
  async endcalc(seconds: number, type: EndType): Promise<void> {
    // If the time runs out after the last answer was typed, the drill ends normally, without the message 时间到.
    if (this.screenParts.life.hasEnded || (type !== 'end' && this.isLastQuestion && this.isLockUp))
      return
    if (type !== 'end') {
      this.questionsLife.end()
      this.hideLoadingOverlay()
      AudioCtrl.getAC().stopSound()
      this.playClip('fail')
      await this.showResultOverlay('fail', endMessages[type])
    }
    this.screenParts.life.end()
    this.screenParts.onEnd(seconds)
  }

  private enterPhase(phase: Drill['loopStatus']) {
    this.loopStatus = phase
    this.writePhaseFlags(phase)
  }

  /** Writes the phase into local storage, so that other programs can see what the drill displays. */
  private writePhaseFlags(phase: QuestionPhase) {
    Object.entries(getLocalStorageFlags(this.row.data.calcType, phase)).forEach(([name, value]) => storage.setItem(name, value))
  }
}
