import type { Game } from '../shared/game'
import type { Room } from '../shared/room'
import type { PatternQuestion, QuestionType } from './rules'
import { Container, Sprite } from 'pixi.js'
import { animalNames } from '../flop/rules'
import { calculateEntryCentreX, entryLayouts, homeRoom, questionRoom } from './rooms'
import { isRightOption, pickRandomQuestions } from './rules'

/** Takes the place of the missing entry in the row. */
const blank = '?'

const getCardPicture = (animal: string) => `flop/img/flop/card_${animal}.png`
const animalCards = Object.keys(animalNames).map(getCardPicture)

function getOptionLabel(questionType: QuestionType, option: string, index: number) {
  if (questionType === 'numbers')
    return option
  return questionType === 'graphics' ? `图形${index + 1}` : animalNames[option as keyof typeof animalNames]
}

export async function startGame(game: Game): Promise<void> {
  await game.loadPictures(game.life, 'findlaw/img/a0.json', homeRoom.background, questionRoom.background)
  const playGong = () => void game.audio.sound('gong')
  function goBack() {
    playGong()
    game.closeRoom()
  }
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
    void showQuestion(questionType, pickRandomQuestions(questionType), 0)
  }

  const createPicture = (name: string, scale = 1) => new Sprite({ texture: game.getPicture(name), anchor: 0.5, scale })

  /** Creates the number, shape or animal of an entry, or the question mark of the blank. */
  function createEntryContent(room: Room, questionType: QuestionType, line: 'row' | 'options', entry: string): Container {
    const { size } = entryLayouts[questionType][line]
    switch (questionType) {
      case 'numbers':
        return line === 'row' ? room.addText(entry, 0, 24, size) : room.addText(entry, 0, -4, size, '#FFFFFF')
      case 'graphics':
        return entry === blank ? room.addText(blank, 0, 0, 130) : createPicture(entry, size)
      case 'image':
        return createPicture(entry === blank ? 'blank' : getCardPicture(entry), size)
    }
  }

  /** Adds the entries of the row or the options to the room, side by side. */
  function addEntries(room: Room, questionType: QuestionType, line: 'row' | 'options', entries: readonly string[]): Container[] {
    const layout = entryLayouts[questionType][line]
    return entries.map((entry, index) => {
      const x = calculateEntryCentreX(index, entries.length, layout)
      const view = room.view.addChild(new Container({ x, y: layout.y }))
      if (layout.frame)
        view.addChild(createPicture(layout.frame))
      view.addChild(createEntryContent(room, questionType, line, entry))
      return view
    })
  }

  /** Opens a room for one of the questions. After the right answer, the next question or the result follows. */
  async function showQuestion(questionType: QuestionType, questions: readonly PatternQuestion[], questionIndex: number) {
    const question = questions[questionIndex]!
    const { row, blankIndex, options } = question
    const { room } = game.openRoom(questionRoom, { back: goBack, close: closeGame, music: playGong })
    if (questionType === 'image')
      await game.loadPictures(room.life, ...animalCards)

    const rowWithBlank = row.map((entry, index) => index === blankIndex ? blank : entry)
    const rowViews = addEntries(room, questionType, 'row', rowWithBlank)
    const optionViews = addEntries(room, questionType, 'options', options)
    const targets = options.map((option, index) => {
      const view = optionViews[index]!
      return room.addTapTarget(view, getOptionLabel(questionType, option, index), () => selectOption(option, view))
    })
    const allViews = [...rowViews, ...optionViews]
    allViews.forEach((view, index) => room.popIn(view, index * 0.03))

    async function selectOption(option: string, view: Container) {
      if (!isRightOption(question, option)) {
        void game.audio.sound('fail2')
        room.shake(view)
        return
      }
      void game.audio.sound('yes')
      targets.forEach(target => target.isDisabled = true)
      await moveToBlank(view)
      if (questionIndex < questions.length - 1) {
        game.closeRoom()
        void showQuestion(questionType, questions, questionIndex + 1)
        return
      }
      game.showResult({ value: 'victory', menu: goBack, again() {
        game.closeRoom()
        startQuestions(questionType)
      } })
    }

    async function moveToBlank(view: Container) {
      const { x, y } = rowViews[blankIndex]!
      const animation = { duration: 2, ease: 'power1.out' }
      // Cards are smaller in the row than in the options, so the card shrinks on its way to the blank.
      if (questionType === 'image') {
        const { size } = entryLayouts.image.row
        void room.animate(view.children[0]!.scale, { x: size, y: size, ...animation })
      }
      await room.animate(view, { x, y, ...animation })
    }
  }
}
