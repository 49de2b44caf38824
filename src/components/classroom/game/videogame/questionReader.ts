import type { Sprite } from 'pixi.js'
import type { Game } from '../shared/game'
import type { Room, TapTarget } from '../shared/room'
import type { MiniGame } from './miniGames/miniGame'
import type { MiniGameSettings } from './rules'
import { Lifetime } from '@/utils/lifetime'
import { toast } from '@/utils/notice'
import { readAloudButtonPosition } from './rooms'

/** Reads questions aloud, and adds a button to the room that reads the current question again. */
export class QuestionReader {
  readonly #buttonSprite: Sprite
  readonly #buttonTarget: TapTarget
  #currentAnswer = ''
  #readingLife?: Lifetime

  constructor(readonly game: Game, readonly room: Room, readonly createSpokenPhrases: NonNullable<MiniGame['createSpokenPhrases']>, readonly settings: MiniGameSettings) {
    this.#buttonSprite = room.addPicture(game.getPicture('sound'), readAloudButtonPosition.x, readAloudButtonPosition.y)
    this.#buttonTarget = room.addTapTarget(this.#buttonSprite, '再听一遍', () => this.readAloud())
  }

  /**
   * Reads the question with this answer aloud. Without an answer, repeats the current question.
   * If a question is still being read, stops it first.
   */
  async readAloud(answer = this.#currentAnswer): Promise<void> {
    this.stopReading()
    this.#currentAnswer = answer
    const { audio } = this.game
    const readingLife = this.#readingLife = new Lifetime(this.room.life)
    this.#updateButton(true)
    readingLife.onEnd(() => this.#updateButton(false))
    const keepSoundPlaying = readingLife.onEnd(() => audio.stopSound())

    let isSpoken = true
    for (const phrase of this.createSpokenPhrases(answer, this.settings))
      isSpoken &&= await readingLife.unlessEnded(audio.sound([phrase], this.settings.speed))
    // Reading has ended. Don't stop the sound now, because a different sound may be playing.
    keepSoundPlaying()
    readingLife.end()
    if (!isSpoken)
      toast('error', '没能读出题目，请检查网络，再点一下喇叭')
  }

  stopReading(): void {
    this.#readingLife?.end()
  }

  #updateButton(isReading: boolean) {
    this.#buttonSprite.texture = this.game.getPicture(isReading ? 'soundOn' : 'sound')
    this.#buttonTarget.isDisabled = isReading
  }
}
