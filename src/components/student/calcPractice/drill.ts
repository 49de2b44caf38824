/**
 * The drills: each folder is one, named by its `calcType`, and its `index.vue` holds what is particular to it: a
 * script that asks one question, and how the question looks. Everything else is the frame's: countdown, answer
 * boxes and keypad, clock, lives, end, leaving.
 *
 *     <script setup lang="ts">
 *     const { data } = defineProps<{ data: CalcOptionsRow }>()
 *
 *     async function question(drill: Drill) {
 *       await drill.announce(1.5)                     // 第3题, shown and spoken
 *       drill.present()                               // the drill's own view comes up
 *       drill.clip('chaaa')
 *       await drill.wait(data.data.options.duration)
 *       return drill.answer()                         // box and keypad; whether the answer was right
 *     }
 *     </script>
 *
 *     <template>
 *       <DrillScreen v-slot="{ drill }" :data :question>
 *         <p class="large">{{ operandText(drill.operands[0]) }}</p>
 *       </DrillScreen>
 *     </template>
 *
 * Whatever the script waits for ends with the drill, so nothing has to be stopped or asked afterwards. The engine's
 * listeners for `back` and `endcalc` reach the frame through the drill by themselves.
 */
import type { CalcOptionsRow, QaInfo } from '@/config/exercise'
import type { Moment } from '@/utils/drill/flags'
import { AudioCtrl } from '@/utils/audios'
import { always } from '@/utils/clock'
import { sameValue } from '@/utils/drill/answers'
import { flagNames, phaseFlags } from '@/utils/drill/flags'
import { Lifetime } from '@/utils/lifetime'
import { toast } from '@/utils/notice'
import { roundingOf } from '@/utils/questions/rounding'
import { convertSound } from '@/utils/speech'
import { storage } from '@/utils/storage'

/**
 * Asks one question: a sequence that reads as it happens. It gives whether the answer was right; where lives
 * count, a wrong one costs a life.
 */
export type Script = (drill: Drill) => Promise<boolean>

/** A place for one typed answer, filled in the order of the list. */
interface AnswerBox {
  /** Where the answer goes; its key is taken from the list beside it unless one is given. */
  to?: 'userAnswers' | 'userAnswers1'
  key?: string
  label?: string
  picture?: string
}

type EndType = 'end' | 'time' | 'life'

/** What the screen around a drill gives it. */
interface Surroundings {
  /** All that the drill waits for hangs on it. */
  life: Lifetime
  /** Covers the screen until the result is called. */
  cover: () => () => void
  /** The clock and the lives, once the countdown is over. */
  footer: () => { createRecordTimer: () => void, clearRecordTimer: () => void, endTime: () => void, minusLifeNumber: () => boolean } | null
  keypad: () => { emptyVal: () => void } | null
  /** Called once, with the seconds that the drill took. */
  ended: (seconds: number) => void
}

const endings = { time: '时间到', life: '再接再厉哦' }

/** A running drill: what its script can do, and the state that its screen shows. */
export class Drill {
  /** Counts down from 3; the first question begins at 0. */
  ready = 3
  /** What is on show: the question's number, a pause between operands, an operand (or all), the answer boxes. */
  loopStatus: Exclude<Moment, 'next'> = 'number'
  questionIndex = 0
  questionListIndex = 0
  boxes: AnswerBox[] = []
  /** The box that takes the next answer. */
  focusInput = 0
  /** Set while an answer is being taken in. */
  isLockUp = false
  /** Set when a number of this question couldn't be read aloud: then the question is shown. */
  isUnheard = false
  /** The picture that covers the screen for a moment. */
  verdict?: { type: 'victory' | 'fail', message: string }

  /** Counts the numbers that have come up, so that one is seen to come also when it equals the one before. */
  shown = 0

  private answered: () => void = () => {}
  private uncover: () => void = () => {}
  /** All that the script waits for: it stops where time or lives run out, before the drill has ended. */
  private readonly asking: Lifetime
  /** What comes after the last answer doesn't rest: a child may put the device away before its result is kept. */
  private readonly ending: Lifetime

  constructor(readonly row: CalcOptionsRow, private readonly around: Surroundings) {
    this.asking = new Lifetime(around.life)
    this.ending = new Lifetime(around.life, always)
  }

  get operands(): string[] {
    return this.row.qa.questions[this.questionIndex] ?? []
  }

  private get isLast() {
    return this.questionIndex === this.row.qa.questions.length - 1
  }

  get info(): QaInfo | undefined {
    return this.row.qa.qaInfo?.[this.questionIndex]
  }

  /** To how many decimals the answer is wanted, where it isn't the exact result. Two questions at once are alike. */
  get rounding() {
    const { qa, data } = this.row
    const at = this.questionIndex
    return roundingOf(data, qa.questions[at], qa.answers[at]) ?? roundingOf(data, qa.questions1[at], qa.answers1[at])
  }

  wait(seconds: number) {
    return this.asking.wait(seconds * 1000)
  }

  /** The same for something that has just come up: its time begins when it is seen, however slow the device. */
  async seen(seconds: number) {
    await this.asking.of(new Promise(requestAnimationFrame))
    await this.wait(seconds)
  }

  /** Goes on when something else has ended, such as a move on the screen. */
  until(end: Promise<void>) {
    return this.asking.of(end)
  }

  /** Starts one of the short sounds. */
  clip(name: string) {
    void AudioCtrl.getAC().sound(name)
  }

  /** Speaks, and goes on when it is spoken; false when it couldn't be. */
  say(text: string, rate = 1) {
    return this.asking.of(AudioCtrl.getAC().sound([...text], rate))
  }

  /** Reads a number of the question aloud. Once one can't be heard, it and those after it are shown as long instead. */
  async read(text: string, rate = 1) {
    if (!this.isUnheard) {
      if (await this.say(text, rate))
        return
      this.isUnheard = true
      toast('warning', '声音没有播出来，请看题目')
    }
    await this.wait(1 + text.length / 4 / rate)
  }

  /** Shows and says which question comes, for so many seconds at least. `more` is said after it. */
  async announce(seconds: number, more = '') {
    this.enter('number')
    const speak = async () => {
      await this.say(`第${convertSound(this.questionIndex + 1)}题`)
      if (more)
        await this.say(more)
    }
    await Promise.all([this.wait(seconds), speak()])
  }

  /** A pause before an operand; the drill's own view stays. */
  gap(seconds: number) {
    this.enter('gap')
    return this.wait(seconds)
  }

  /** Brings up an operand, or the whole question, in the drill's own view. */
  present(position = 0) {
    this.questionListIndex = position
    this.shown++
    this.enter('operand')
  }

  /** Takes an answer into each box, and tells whether all are right. */
  async answer(boxes: AnswerBox[] = [{}], pause = 0.5): Promise<boolean> {
    this.boxes = boxes
    this.focusInput = 0
    this.enter('answer')
    await new Promise<void>(resolve => this.answered = resolve)
    await (this.isLast ? this.ending : this.asking).wait(pause * 1000)
    const { qa } = this.row
    return boxes.every(({ to = 'userAnswers', key }) => {
      const keys = to === 'userAnswers' ? qa.answers : qa.answers1
      return sameValue(qa[to][this.questionIndex] ?? '', key ?? keys[this.questionIndex] ?? '')
    })
  }

  /** Takes the text that the student has confirmed. */
  confirm(text: string) {
    if (this.isLockUp || this.asking.ended)
      return
    if (!text)
      return toast('warning', '输入内容不能为空！')
    this.row.qa[this.boxes[this.focusInput]?.to ?? 'userAnswers'][this.questionIndex] = text
    this.around.keypad()?.emptyVal()
    this.focusInput++
    if (this.focusInput < this.boxes.length)
      return
    this.isLockUp = true
    this.uncover = this.around.cover()
    this.answered()
  }

  /** Covers the screen with the victory or the fail picture for a moment. */
  async judge(type: 'victory' | 'fail', message = '') {
    const verdict = { type, message }
    this.verdict = verdict
    await this.ending.wait(1500)
    if (this.verdict === verdict)
      this.verdict = undefined
  }

  /** Counts down, then asks one question after the other. */
  async run(question: Script) {
    const { life, footer } = this.around
    const { qa: { questions }, data: { calcType, gameType } } = this.row
    flagNames(calcType).forEach(name => storage.removeItem(name))
    life.own(() => {
      AudioCtrl.getAC().stopSound()
      footer()?.clearRecordTimer()
      this.uncover()
    })
    if (!questions.length || questions.some(operands => !operands.length))
      return this.endcalc(0, 'end')

    this.clip('dududoo')
    for (; this.ready; this.ready--)
      await this.wait(1)
    // The first second of the first question isn't counted, and by then the clock is there however slow the device.
    life.after(1000, () => footer()?.createRecordTimer())

    for (;;) {
      const right = await question(this)
      if (this.isLast)
        return footer()?.endTime()
      if (gameType === 'emigrated' && !right) {
        // With the last life the footer ends the drill.
        if (footer()?.minusLifeNumber())
          return this.uncover()
        this.clip('fail')
      }
      this.questionIndex++
      this.questionListIndex = 0
      this.isUnheard = false
      this.mark('next')
      this.isLockUp = false
      this.uncover()
    }
  }

  /** The last question was answered, or time or lives have run out. */
  async endcalc(seconds: number, type: EndType) {
    // Whoever has just typed the last answer comes to the end of the script.
    if (this.around.life.ended || (type !== 'end' && this.isLast && this.isLockUp))
      return
    if (type !== 'end') {
      this.asking.end()
      this.uncover()
      AudioCtrl.getAC().stopSound()
      this.clip('fail')
      await this.judge('fail', endings[type])
    }
    this.around.life.end()
    this.around.ended(seconds)
  }

  private enter(view: Drill['loopStatus']) {
    this.loopStatus = view
    this.mark(view)
  }

  private mark(moment: Moment) {
    Object.entries(phaseFlags(this.row.data.calcType, moment)).forEach(([name, value]) => storage.setItem(name, value))
  }
}
