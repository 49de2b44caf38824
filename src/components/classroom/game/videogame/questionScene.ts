import type { AwaitableChoice } from '../shared/awaitableChoice'
import type { Game } from '../shared/game'
import type { Room } from '../shared/room'
import type { MiniGame } from './miniGames/miniGame'
import type { MiniGameSettings, NumberQuestion } from './rules'
import { h, shallowRef } from 'vue'
import { createAwaitableChoice } from '../shared/awaitableChoice'
import QuestionPanel from './QuestionPanel.vue'
import { QuestionReader } from './questionReader'

/** Shows the questions of a mini-game and reacts to the child's choices. */
export interface QuestionScene {
  /** Shows a new question. If the mini-game has spoken questions, also reads the question aloud. */
  showQuestion: (question: NumberQuestion) => void
  /** Waits for the child's next choice and plays its animation. Returns true if the choice is right. */
  playNextChoice: (question: NumberQuestion) => Promise<boolean>
  stopReading: () => void
}

/**
 * Adds the panel with the number and the abacuses to a room. Returns a function that shows a question in the panel. If
 * the number is visible for only two seconds, it appears again each time this function is called.
 */
function addQuestionPanel(
  room: Room,
  miniGame: MiniGame,
  { isFlicker }: MiniGameSettings,
  { isWaiting, choose }: AwaitableChoice<number>,
): (question: NumberQuestion) => void {
  const shown = shallowRef<{ question: NumberQuestion, showCount: number }>()
  room.overlay = () => shown.value && h(QuestionPanel, {
    ...shown.value,
    miniGame,
    isFlicker,
    isAnimationPlaying: !isWaiting.value,
    onChoose: choose,
  })

  let showCount = 0
  return (question: NumberQuestion) => {
    showCount++
    shown.value = { question, showCount }
  }
}

/** Adds the pictures, the question panel and the button for reading aloud to the room of a mini-game. */
export function createQuestionScene(game: Game, room: Room, miniGame: MiniGame, settings: MiniGameSettings): QuestionScene {
  const { createSpokenPhrases } = miniGame
  const questionReader = createSpokenPhrases && new QuestionReader(game, room, createSpokenPhrases, settings)
  const awaitableChoice = createAwaitableChoice<number>()
  const canvasScene = miniGame.createScene(game, room, awaitableChoice.choose)
  const showInPanel = addQuestionPanel(room, miniGame, settings, awaitableChoice)

  return {
    showQuestion(question) {
      showInPanel(question)
      canvasScene.showChoices?.(question.choices)
      void questionReader?.readAloud(question.answer)
    },
    async playNextChoice(question) {
      const choiceIndex = await awaitableChoice.waitForChoice()
      const isRight = question.choices[choiceIndex] === question.answer
      const sound = isRight ? miniGame.rightAnswerSound : 'fail'
      room.life.runAfter(miniGame.answerSoundDelay, () => void game.audio.sound(sound))
      await canvasScene.playAnswerAnimation(choiceIndex, isRight)
      // The number may have disappeared, but the child needs it for the next choice.
      if (!isRight)
        showInPanel(question)
      return isRight
    },
    stopReading: () => questionReader?.stopReading(),
  }
}
