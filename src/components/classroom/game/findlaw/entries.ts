/** Draws the entries of the questions: numbers, shapes (`graphics`) and animals (`image`). */
import type { Game } from '../shared/game'
import type { Room } from '../shared/room'
import type { EntryLayout } from './rooms'
import type { QuestionType } from './rules'
import { Container, Sprite } from 'pixi.js'
import { animalNames } from '../flop/rules'
import { calculateEntryCentreX } from './rooms'

/** Takes the place of the missing entry in the row. */
export const blank = '?'

interface EntryType {
  /** Returns the text for screen readers. */
  getLabel: (entry: string, index: number) => string
  /** Draws an entry, or a question mark for the blank. */
  draw: (game: Game, room: Room, entry: string, layout: EntryLayout) => Container
  /** Pictures that must be loaded before the first entry is drawn. */
  pictures?: readonly string[]
}

function createPicture(game: Game, name: string, scale = 1) {
  return new Sprite({ texture: game.getPicture(name), anchor: 0.5, scale })
}

const getCardPicture = (animal: string) => `flop/img/flop/card_${animal}.png`

/** Everything in which the entries of the three question types differ. */
export const entryTypes: Record<QuestionType, EntryType> = {
  numbers: {
    getLabel: number => number,
    draw: (_, room, entry, { size, textY = 0, textColour }) => room.addText(entry, 0, textY, size, textColour),
  },
  graphics: {
    getLabel: (_, index) => `图形${index + 1}`,
    draw(game, room, entry, { size }) {
      const isBlank = entry === blank
      return isBlank ? room.addText(blank, 0, 0, 130) : createPicture(game, entry, size)
    },
  },
  image: {
    getLabel: animal => animalNames[animal as keyof typeof animalNames],
    draw(game, _, entry, { size }) {
      const picture = entry === blank ? 'blank' : getCardPicture(entry)
      return createPicture(game, picture, size)
    },
    pictures: Object.keys(animalNames).map(getCardPicture),
  },
}

/** Adds entries to the room, side by side. */
export function addEntriesSideBySide(
  game: Game,
  room: Room,
  questionType: QuestionType,
  entries: readonly string[],
  layout: EntryLayout,
): Container[] {
  return entries.map((entry, index) => {
    const x = calculateEntryCentreX(index, entries.length, layout)
    const view = room.view.addChild(new Container({ x, y: layout.y }))
    if (layout.frame)
      view.addChild(createPicture(game, layout.frame))
    view.addChild(entryTypes[questionType].draw(game, room, entry, layout))
    return view
  })
}
