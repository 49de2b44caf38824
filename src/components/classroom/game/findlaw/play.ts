import type { Game } from '../shared/game'
import type { PatternQuestion, QuestionType } from './rules'
import { Container, Sprite } from 'pixi.js'
import { animalNames } from '../flop/rules'
import { calculateEntryCentreX, entryLayouts, homeRoom, questionRoom } from './rooms'
import { isRightOption, pickRandomQuestions } from './rules'

const getCardPicture = (animal: string) => `flop/img/flop/card_${animal}.png`
const animalCards = Object.keys(animalNames).map(getCardPicture)

function getOptionLabel(questionType: QuestionType, option: string, index: number) {
  return { numbers: option, graphics: `图形${index + 1}`, image: animalNames[option as keyof typeof animalNames] }[questionType]
}

export async function startGame(game: Game): Promise<void> {
  await game.loadPictures(game.life, 'findlaw/img/a0.json', homeRoom.background, questionRoom.background)
  const playGong = () => void game.audio.sound('gong')
  function closeGame() {
    playGong()
    game.closeGame()
  }
  game.openRoom(homeRoom, {
    numbers: () => startQuestions('numbers'),
    graphics: () => startQuestions('graphics'),
    image: () => startQuestions('image'),
    close: closeGame,
  })

  function startQuestions(questionType: QuestionType) {
    playGong()
    void showQuestion(questionType, pickRandomQuestions(questionType))
  }

  /** Opens a room for the first question. After the right answer, the next question or the result follows. */
  async function showQuestion(questionType: QuestionType, [question, ...laterQuestions]: PatternQuestion[]) {
    const { row, blankIndex, options } = question!
    const goBack = () => {
      playGong()
      game.closeRoom()
    }
    const { room } = game.openRoom(questionRoom, { back: goBack, close: closeGame, music: playGong })
    if (questionType === 'image')
      await game.loadPictures(room.life, ...animalCards)

    /** Adds an entry to the row or to the options. If `entry` is missing, shows a question mark instead. */
    function addEntry(line: 'row' | 'options', index: number, count: number, entry?: string) {
      const { y, frame, size } = entryLayouts[questionType][line]
      const view = room.view.addChild(new Container({ x: calculateEntryCentreX(index, count, entryLayouts[questionType][line]), y }))
      if (frame)
        view.addChild(new Sprite({ texture: game.getPicture(frame), anchor: 0.5 }))
      if (questionType === 'numbers')
        view.addChild(line === 'row' ? room.addText(entry ?? '?', 0, 24, size) : room.addText(entry!, 0, -4, size, '#FFFFFF'))
      else if (!entry && questionType === 'graphics')
        view.addChild(room.addText('?', 0, 0, 130))
      else
        view.addChild(new Sprite({ texture: game.getPicture(questionType === 'graphics' ? entry! : entry ? getCardPicture(entry) : 'blank'), anchor: 0.5, scale: size }))
      return view
    }

    const rowViews = row.map((entry, index) => addEntry('row', index, row.length, index === blankIndex ? undefined : entry))
    const shownOptions = options.map((option, index) => {
      const view = addEntry('options', index, options.length, option)
      return { view, target: room.addTapTarget(view, getOptionLabel(questionType, option, index), () => answer(option, view)) }
    })
    ;[...rowViews, ...shownOptions.map(({ view }) => view)].forEach((view, index) => room.popIn(view, index * 0.03))

    async function answer(option: string, view: Container) {
      if (!isRightOption(question!, option)) {
        void game.audio.sound('fail2')
        room.shake(view)
        return
      }
      void game.audio.sound('yes')
      shownOptions.forEach(({ target }) => target.isDisabled = true)
      const { x, y } = rowViews[blankIndex]!
      // Cards are smaller in the row than in the options, so the card shrinks on its way to the blank.
      if (questionType === 'image')
        void room.animate(view.children[0]!.scale, { x: entryLayouts.image.row.size, y: entryLayouts.image.row.size, duration: 2, ease: 'power1.out' })
      await room.animate(view, { x, y, duration: 2, ease: 'power1.out' })
      if (!laterQuestions.length) {
        return game.showResult({ value: 'victory', menu: goBack, again() {
          game.closeRoom()
          startQuestions(questionType)
        } })
      }
      game.closeRoom()
      void showQuestion(questionType, laterQuestions)
    }
  }
}
