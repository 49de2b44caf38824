import type { Game } from '../kit/game'
import type { Question, WorldName } from './rules'
import type { World } from './worlds/world'
import { h, reactive, ref, shallowRef } from 'vue'
import { beadFiles } from '@/utils/abacus/pictureFiles'
import { untilThere } from '@/utils/preload'
import Board from './Board.vue'
import { gameRooms, homeRoom, setUpRooms } from './rooms'
import { drawQuestion, initial, questionCount } from './rules'
import SetUpPanel from './SetUpPanel.vue'
import { Speaker } from './speaker'
import { ferriswheel } from './worlds/ferriswheel'
import { findfriend } from './worlds/findfriend'
import { maze } from './worlds/maze'
import { shooting_games } from './worlds/shooting_games'
import { beadIcon } from './worlds/world'

const worlds: Record<WorldName, World> = { ferriswheel, findfriend, shooting_games, maze }

export async function play(game: Game) {
  await game.load(game.life, 'videogame/img/a0.json', homeRoom.ground)
  const back = () => game.leave()
  const settings = reactive(initial())
  game.open(homeRoom, {
    ferriswheel: () => setUp('ferriswheel'),
    findfriend: () => setUp('findfriend'),
    shooting_games: () => setUp('shooting_games'),
    maze: () => setUp('maze'),
    close: game.close,
  })

  async function setUp(name: WorldName) {
    const choice = game.choice()
    await Promise.all([
      game.load(choice, setUpRooms[name].ground, gameRooms[name].ground, `videogame/img/${name}.json`),
      untilThere(choice, beadFiles(beadIcon)),
    ])
    const { room } = game.open(setUpRooms[name], { start: () => void begin(name), close: back })
    room.page = () => h(SetUpPanel, { world: name, settings })
  }

  async function begin(name: WorldName) {
    const world = worlds[name]
    const { room, things } = game.open(gameRooms[name], { back, close: game.close })
    const speaker = world.read && new Speaker(game, room, world.read, settings)
    const question = shallowRef<Question>()
    /** How often the question has passed by. */
    const passed = ref(0)

    /** Nobody hears a tap while an answer is played. */
    const choose = shallowRef<(at: number) => void>()
    const choice = () => new Promise<number>(resolve => choose.value = resolve)
    const pieces = world.build(game, room, at => choose.value?.(at))
    room.page = () => question.value && h(Board, {
      world,
      question: question.value,
      passed: settings.isFlicker ? passed.value : 0,
      plays: !choose.value,
      onChoose: (at: number) => choose.value?.(at),
    })

    const hearts = [things.heart1, things.heart2, things.heart3]
    for (let asked = 0; asked < questionCount && hearts.length; asked++) {
      const { answer, choices } = question.value = drawQuestion(settings, world.choices)
      passed.value++
      pieces.offer?.(choices)
      void speaker?.read(answer)

      let isRight: boolean
      do {
        const at = await choice()
        choose.value = undefined
        isRight = choices[at] === answer
        const clip = isRight ? world.clip : 'fail'
        room.life.after(world.delay, () => void game.audio.sound(clip))
        await pieces.act(at, isRight)
        if (!isRight) {
          passed.value++
          hearts.pop()!.sprite.visible = false
        }
      } while (!isRight && hearts.length)
    }

    speaker?.hush()
    game.finish({
      ...(hearts.length ? { value: 'victory', clip: '' } : { value: 'fail', clip: 'fail' }),
      menu: back,
      again() {
        game.leave()
        void begin(name)
      },
    })
  }
}
