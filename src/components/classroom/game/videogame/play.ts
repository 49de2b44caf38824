import type { Game } from '../kit/game'
import type { Question, WorldName } from './rules'
import type { World } from './worlds/world'
import { h, reactive, ref, shallowRef } from 'vue'
import { beadFiles } from '@/utils/abacus/pictureFiles'
import { untilThere } from '@/utils/preload'
import QuestionPanel from './Board.vue'
import { gameRooms, homeRoom, setUpRooms } from './rooms'
import { drawQuestion, initial, questionCount } from './rules'
import SettingsPanel from './SetUpPanel.vue'
import { Speaker } from './speaker'
import { ferriswheel } from './worlds/ferriswheel'
import { findfriend } from './worlds/findfriend'
import { maze } from './worlds/maze'
import { shooting_games } from './worlds/shooting_games'
import { beadIcon } from './worlds/world'

const miniGames: Record<WorldName, World> = { ferriswheel, findfriend, shooting_games, maze }

export async function play(game: Game): Promise<void> {
  await game.load(game.life, 'videogame/img/a0.json', homeRoom.ground)
  const goBack = () => game.leave()
  const settings = reactive(initial())
  game.open(homeRoom, {
    ferriswheel: () => openSettingsRoom('ferriswheel'),
    findfriend: () => openSettingsRoom('findfriend'),
    shooting_games: () => openSettingsRoom('shooting_games'),
    maze: () => openSettingsRoom('maze'),
    close: game.close,
  })

  async function openSettingsRoom(miniGameName: WorldName) {
    const loadingLife = game.choice()
    await Promise.all([
      game.load(loadingLife, setUpRooms[miniGameName].ground, gameRooms[miniGameName].ground, `videogame/img/${miniGameName}.json`),
      untilThere(loadingLife, beadFiles(beadIcon)),
    ])
    const { room } = game.open(setUpRooms[miniGameName], { start: () => void startMiniGame(miniGameName), close: goBack })
    room.page = () => h(SettingsPanel, { world: miniGameName, settings })
  }

  async function startMiniGame(miniGameName: WorldName) {
    const miniGame = miniGames[miniGameName]
    const { room, things } = game.open(gameRooms[miniGameName], { back: goBack, close: game.close })
    const questionReader = miniGame.read && new Speaker(game, room, miniGame.read, settings)
    const question = shallowRef<Question>()
    const flashCount = ref(0)

    /** Called when the child taps a choice. Undefined while an animation is playing, so that taps are ignored. */
    const acceptChoice = shallowRef<(choiceIndex: number) => void>()
    const waitForChoice = () => new Promise<number>(resolve => acceptChoice.value = resolve)
    const scene = miniGame.build(game, room, choiceIndex => acceptChoice.value?.(choiceIndex))
    room.page = () => question.value && h(QuestionPanel, {
      world: miniGame,
      question: question.value,
      passed: settings.isFlicker ? flashCount.value : 0,
      plays: !acceptChoice.value,
      onChoose: (choiceIndex: number) => acceptChoice.value?.(choiceIndex),
    })

    const remainingHearts = [things.heart1, things.heart2, things.heart3]
    for (let questionIndex = 0; questionIndex < questionCount && remainingHearts.length; questionIndex++) {
      const { answer, choices } = question.value = drawQuestion(settings, miniGame.choices)
      flashCount.value++
      scene.offer?.(choices)
      void questionReader?.read(answer)

      let isRight: boolean
      do {
        const choiceIndex = await waitForChoice()
        acceptChoice.value = undefined
        isRight = choices[choiceIndex] === answer
        const sound = isRight ? miniGame.clip : 'fail'
        room.life.after(miniGame.delay, () => void game.audio.sound(sound))
        await scene.act(choiceIndex, isRight)
        if (!isRight) {
          flashCount.value++
          remainingHearts.pop()!.sprite.visible = false
        }
      } while (!isRight && remainingHearts.length)
    }

    questionReader?.hush()
    game.finish({
      ...(remainingHearts.length ? { value: 'victory', clip: '' } : { value: 'fail', clip: 'fail' }),
      menu: goBack,
      again() {
        game.leave()
        void startMiniGame(miniGameName)
      },
    })
  }
}
