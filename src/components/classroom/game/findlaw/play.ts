import type { Game } from '../kit/game'
import type { Kind, Question } from './rules'
import { Container, Sprite } from 'pixi.js'
import { animals } from '../flop/rules'
import { homeRoom, lines, middle, questionRoom } from './rooms'
import { drawQuiz, isRight } from './rules'

const getCardPicture = (animal: string) => `flop/img/flop/card_${animal}.png`
const animalCards = Object.keys(animals).map(getCardPicture)

function getOptionLabel(questionType: Kind, option: string, index: number) {
  return { numbers: option, graphics: `图形${index + 1}`, image: animals[option as keyof typeof animals] }[questionType]
}

export async function play(game: Game): Promise<void> {
  await game.load(game.life, 'findlaw/img/a0.json', homeRoom.ground, questionRoom.ground)
  const playGong = () => void game.audio.sound('gong')
  function closeGame() {
    playGong()
    game.close()
  }
  game.open(homeRoom, {
    numbers: () => startQuestions('numbers'),
    graphics: () => startQuestions('graphics'),
    image: () => startQuestions('image'),
    close: closeGame,
  })

  function startQuestions(questionType: Kind) {
    playGong()
    void showQuestion(questionType, drawQuiz(questionType))
  }

  /** Opens a room for the first question. When the child has answered it, shows the next question in a new room. */
  async function showQuestion(questionType: Kind, [question, ...laterQuestions]: Question[]) {
    const { row, blank: blankIndex, options } = question!
    const goBack = () => {
      playGong()
      game.leave()
    }
    const { room } = game.open(questionRoom, { back: goBack, close: closeGame, music: playGong })
    if (questionType === 'image')
      await game.load(room.life, ...animalCards)

    /** Adds an entry to the row or to the options. If `entry` is missing, shows a question mark or an empty card. */
    function addEntry(line: 'row' | 'options', index: number, count: number, entry?: string) {
      const { y, frame, size } = lines[questionType][line]
      const view = room.view.addChild(new Container({ x: middle(index, count, lines[questionType][line]), y }))
      if (frame)
        view.addChild(new Sprite({ texture: game.picture(frame), anchor: 0.5 }))
      if (questionType === 'numbers')
        view.addChild(line === 'row' ? room.write(entry ?? '?', 0, 24, size) : room.write(entry!, 0, -4, size, '#FFFFFF'))
      else if (!entry && questionType === 'graphics')
        view.addChild(room.write('?', 0, 0, 130))
      else
        view.addChild(new Sprite({ texture: game.picture(questionType === 'graphics' ? entry! : entry ? getCardPicture(entry) : 'blank'), anchor: 0.5, scale: size }))
      return view
    }

    const rowViews = row.map((entry, index) => addEntry('row', index, row.length, index === blankIndex ? undefined : entry))
    const shownOptions = options.map((option, index) => {
      const view = addEntry('options', index, options.length, option)
      return { view, target: room.touch(view, getOptionLabel(questionType, option, index), () => answer(option, view)) }
    })
    ;[...rowViews, ...shownOptions.map(({ view }) => view)].forEach((view, index) => room.appear(view, index * 0.03))

    async function answer(option: string, view: Container) {
      if (!isRight(question!, option)) {
        void game.audio.sound('fail2')
        room.shake(view)
        return
      }
      void game.audio.sound('yes')
      shownOptions.forEach(({ target }) => target.off = true)
      const { x, y } = rowViews[blankIndex]!
      // Cards are smaller in the row than in the options, so the card shrinks on its way to the blank.
      if (questionType === 'image')
        void room.move(view.children[0]!.scale, { x: lines.image.row.size, y: lines.image.row.size, duration: 2, ease: 'power1.out' })
      await room.move(view, { x, y, duration: 2, ease: 'power1.out' })
      if (!laterQuestions.length) {
        return game.finish({ value: 'victory', menu: goBack, again() {
          game.leave()
          startQuestions(questionType)
        } })
      }
      game.leave()
      void showQuestion(questionType, laterQuestions)
    }
  }
}
