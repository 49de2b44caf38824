import type { Game } from '../shared/game'
import type { MiniGame } from './miniGames/miniGame'
import type { MiniGameName, NumberQuestion } from './rules'
import { h, reactive, ref, shallowRef } from 'vue'
import { getAbacusPictureUrls } from '@/utils/abacus/pictureUrls'
import { waitForPictures } from '@/utils/preload'
import { ferriswheel } from './miniGames/ferriswheel'
import { findfriend } from './miniGames/findfriend'
import { maze } from './miniGames/maze'
import { beadIcon } from './miniGames/miniGame'
import { shooting_games } from './miniGames/shooting_games'
import QuestionPanel from './QuestionPanel.vue'
import { QuestionReader } from './questionReader'
import { gameRooms, homeRoom, settingsRooms } from './rooms'
import { createDefaultSettings, createRandomQuestion, questionCount } from './rules'
import SettingsPanel from './SettingsPanel.vue'

const miniGames: Record<MiniGameName, MiniGame> = { ferriswheel, findfriend, shooting_games, maze }

export async function startGame(game: Game): Promise<void> {
  await game.loadPictures(game.life, 'videogame/img/a0.json', homeRoom.background)
  const goBack = () => game.closeRoom()
  const settings = reactive(createDefaultSettings())
  game.openRoom(homeRoom, {
    ferriswheel: () => openSettingsRoom('ferriswheel'),
    findfriend: () => openSettingsRoom('findfriend'),
    shooting_games: () => openSettingsRoom('shooting_games'),
    maze: () => openSettingsRoom('maze'),
    close: game.closeGame,
  })

  async function openSettingsRoom(miniGameName: MiniGameName) {
    const loadingLife = game.createRoomLoadingLifetime()
    await Promise.all([
      game.loadPictures(loadingLife, settingsRooms[miniGameName].background, gameRooms[miniGameName].background, `videogame/img/${miniGameName}.json`),
      waitForPictures(loadingLife, getAbacusPictureUrls(beadIcon)),
    ])
    const { room } = game.openRoom(settingsRooms[miniGameName], { start: () => void startMiniGame(miniGameName), close: goBack })
    room.overlay = () => h(SettingsPanel, { miniGameName, settings })
  }

  async function startMiniGame(miniGameName: MiniGameName) {
    const miniGame = miniGames[miniGameName]
    const { room, items } = game.openRoom(gameRooms[miniGameName], { back: goBack, close: game.closeGame })
    const questionReader = miniGame.createSpokenPhrases && new QuestionReader(game, room, miniGame.createSpokenPhrases, settings)
    const question = shallowRef<NumberQuestion>()
    const flashCount = ref(0)

    /** Called when the child taps a choice. Undefined while an animation is playing, so that taps are ignored. */
    const acceptChoice = shallowRef<(choiceIndex: number) => void>()
    const waitForChoice = () => new Promise<number>(resolve => acceptChoice.value = resolve)
    const scene = miniGame.createScene(game, room, choiceIndex => acceptChoice.value?.(choiceIndex))
    room.overlay = () => question.value && h(QuestionPanel, {
      miniGame,
      question: question.value,
      flashCount: settings.isFlicker ? flashCount.value : 0,
      isAnimationPlaying: !acceptChoice.value,
      onChoose: (choiceIndex: number) => acceptChoice.value?.(choiceIndex),
    })

    const remainingHearts = [items.heart1, items.heart2, items.heart3]
    for (let questionIndex = 0; questionIndex < questionCount && remainingHearts.length; questionIndex++) {
      const { answer, choices } = question.value = createRandomQuestion(settings, miniGame.choiceCount)
      flashCount.value++
      scene.showChoices?.(choices)
      void questionReader?.readAloud(answer)

      let isRight: boolean
      do {
        const choiceIndex = await waitForChoice()
        acceptChoice.value = undefined
        isRight = choices[choiceIndex] === answer
        const sound = isRight ? miniGame.rightAnswerSound : 'fail'
        room.life.runAfter(miniGame.answerSoundDelay, () => void game.audio.sound(sound))
        await scene.playAnswerAnimation(choiceIndex, isRight)
        if (!isRight) {
          flashCount.value++
          remainingHearts.pop()!.sprite.visible = false
        }
      } while (!isRight && remainingHearts.length)
    }

    questionReader?.stopReading()
    game.showResult({
      ...(remainingHearts.length ? { value: 'victory', clip: '' } : { value: 'fail', clip: 'fail' }),
      menu: goBack,
      again() {
        game.closeRoom()
        void startMiniGame(miniGameName)
      },
    })
  }
}
