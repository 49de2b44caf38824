import type { Texture } from 'pixi.js'
import type { Game } from '../../shared/game'
import type { Position, Room } from '../../shared/room'
import type { MiniGameSettings } from '../rules'

/** A white box above the canvas that contains a number. `x` and `y` are its centre. */
export interface NumberBox extends Position { width: number, height: number }

/** Everything in which a mini-game differs from the other three: its questions, its choices and its animations. */
export interface MiniGame {
  /** The number of choices for each question. */
  choiceCount: number
  /** Returns the texts that are spoken for a question. Missing if the number is shown instead. */
  createSpokenPhrases?: (answer: string, settings: MiniGameSettings) => readonly string[]
  /** The box that shows the number of the question. Missing if the number is spoken. */
  questionBox?: NumberBox & { format: 'beads' | 'digits' }
  /** The boxes with the abacuses from which the child chooses. Missing if the choices are drawn on the canvas. */
  choiceBoxes?: readonly NumberBox[]
  /**
   * Larger boxes for numbers with more than five digits, so that the child can still count the beads. They are hidden
   * during animations, because they would cover the animation.
   */
  wideChoiceBoxes?: readonly NumberBox[]
  /** The sound after a right answer. */
  rightAnswerSound: 'win' | 'wudong'
  /** The time in ms between the child's tap and the sound that says whether the answer is right. */
  answerSoundDelay: number
  /** Adds the pictures of the mini-game to a room. Choices on the canvas must call `choose` when they are tapped. */
  createScene: (game: Game, room: Room, choose: (choiceIndex: number) => void) => Scene
}

interface Scene {
  /** Shows the choices of a new question on the canvas. Missing if the child chooses from abacuses. */
  showChoices?: (choices: readonly string[]) => void
  /** Plays the animation for a right or wrong answer, and then restores the scene for the next answer. */
  playAnswerAnimation: (choiceIndex: number, isRight: boolean) => Promise<void>
}

/** The bead picture of all abacuses in the mini-games. */
export const beadIcon = 'zhifayanshi_skill/zhifayanshi_ic_bead_yellow'

/** Shows a card that grows while it moves from one position to another. Removes the card after two more seconds. */
export async function showGrowingCard(room: Room, cardTexture: Texture, startPosition: Position, { x: endX, y: endY }: Position, animation: { duration: number, ease: string }): Promise<void> {
  const card = room.addPicture(cardTexture, startPosition.x, startPosition.y, 0.1)
  void room.animate(card, { x: endX, y: endY, ...animation })
  await room.animate(card.scale, { x: 1.5, y: 1.5, ...animation })
  await room.life.wait(2000)
  card.destroy()
}
