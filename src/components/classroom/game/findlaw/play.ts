import type { Container } from 'pixi.js'
import type { Game } from '../shared/game'
import type { Room } from '../shared/room'
import type { PatternQuestion, QuestionType } from './rules'
import { createAwaitableChoice } from '../shared/awaitableChoice'
import { addEntriesSideBySide, blank, entryTypes } from './entries'
import { entryLayouts, homeRoom, questionRoom } from './rooms'
import { isRightOption, pickRandomQuestions } from './rules'

/** Moves the right option into the blank of the row. */
async function moveToBlank(room: Room, questionType: QuestionType, option: Container, { x, y }: Container) {
  const animation = { duration: 2, ease: 'power1.out' }
  // Cards are smaller in the row than in the options, so the card shrinks on its way to the blank.
  if (questionType === 'image') {
    const { size } = entryLayouts.image.row
    void room.animate(option.children[0]!.scale, { x: size, y: size, ...animation })
  }
  await room.animate(option, { x, y, ...animation })
}

/** Shows a question. Resolves when the child has found the right option, and this option has moved into the blank. */
async function askQuestion(game: Game, room: Room, questionType: QuestionType, question: PatternQuestion) {
  const { row, blankIndex, options } = question
  const { getLabel, pictures } = entryTypes[questionType]
  if (pictures)
    await game.loadPictures(...pictures)

  const layouts = entryLayouts[questionType]
  const rowWithBlank = row.map((entry, index) => index === blankIndex ? blank : entry)
  const rowViews = addEntriesSideBySide(game, room, questionType, rowWithBlank, layouts.row)
  const optionViews = addEntriesSideBySide(game, room, questionType, options, layouts.options)
  const { choose, waitForChoice } = createAwaitableChoice<number>()
  // Before `popIn`, because a tap target gets the current size of its picture, and `popIn` starts with size 0.
  const targets = options.map((option, index) => {
    const label = getLabel(option, index)
    return room.addTapTarget(optionViews[index]!, label, () => choose(index))
  })
  const allViews = [...rowViews, ...optionViews]
  allViews.forEach((view, index) => room.popIn(view, index * 0.03))

  let chosenIndex = await waitForChoice()
  while (!isRightOption(question, options[chosenIndex]!)) {
    void game.audio.sound('fail2')
    room.shake(optionViews[chosenIndex]!)
    chosenIndex = await waitForChoice()
  }
  void game.audio.sound('yes')
  targets.forEach(target => target.isDisabled = true)
  await moveToBlank(room, questionType, optionViews[chosenIndex]!, rowViews[blankIndex]!)
}

export async function startGame(game: Game): Promise<void> {
  await game.loadPictures('findlaw/img/a0.json', homeRoom.background, questionRoom.background)
  function goBack() {
    game.playGong()
    game.closeRoom()
  }
  function closeGame() {
    game.playGong()
    game.closeGame()
  }
  game.openRoom(homeRoom, {
    numbers: () => startQuestions('numbers'),
    graphics: () => startQuestions('graphics'),
    image: () => startQuestions('image'),
    close: closeGame,
  })

  /** Asks three questions, each in a room of its own, and then shows the result above the last room. */
  async function startQuestions(questionType: QuestionType) {
    game.playGong()
    for (const [index, question] of pickRandomQuestions(questionType).entries()) {
      const isPreviousRoomOpen = index > 0
      if (isPreviousRoomOpen)
        game.closeRoom()
      const { room } = game.openRoom(questionRoom, { back: goBack, close: closeGame, music: game.playGong })
      await askQuestion(game, room, questionType, question)
    }
    game.showResult({ value: 'victory', menu: goBack, again() {
      game.closeRoom()
      void startQuestions(questionType)
    } })
  }
}
