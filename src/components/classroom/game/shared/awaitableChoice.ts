import type { Ref } from 'vue'
import { shallowRef } from 'vue'

export interface AwaitableChoice<Choice> {
  /** False while choices are ignored, for example during an animation. */
  isWaiting: Readonly<Ref<boolean>>
  /** Call this when the child taps a choice. */
  choose: (choice: Choice) => void
  waitForChoice: () => Promise<Choice>
}

/** Lets a game wait for the child's next choice. Choices are ignored while the game isn't waiting. */
export function createAwaitableChoice<Choice>(): AwaitableChoice<Choice> {
  const isWaiting = shallowRef(false)
  let acceptChoice = (_choice: Choice) => {}
  return {
    isWaiting,
    choose(choice) {
      if (!isWaiting.value)
        return
      isWaiting.value = false
      acceptChoice(choice)
    },
    waitForChoice() {
      isWaiting.value = true
      return new Promise(resolve => acceptChoice = resolve)
    },
  }
}
