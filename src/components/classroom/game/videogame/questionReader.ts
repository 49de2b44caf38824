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
    this.#buttonTarget = room.addTapTarget(this.#buttonSprite, '再听一遍', () => this.repeatQuestion())
  }

  /** Reads a new question aloud. `answer` is the number that the question describes. */
  readAloud(answer: string): Promise<void> {
    this.#currentAnswer = answer
    return this.repeatQuestion()
  }

  /** Reads the current question aloud. If a question is still being read, stops it first. */
  async repeatQuestion(): Promise<void> {
    this.stopReading()
    const readingLife = new Lifetime(this.room.life)
    this.#readingLife = readingLife
    this.#updateButton(true)
    readingLife.onEnd(() => this.#updateButton(false))
    const keepSoundPlaying = readingLife.onEnd(() => this.game.audio.stopSound())

    const isSpoken = await this.#speakPhrases(readingLife)
    // Reading has ended. Don't stop the sound now, because a different sound may be playing.
    keepSoundPlaying()
    readingLife.end()
    if (!isSpoken)
      toast('error', '没能读出题目，请检查网络，再点一下喇叭')
  }

  /** Speaks the current question phrase by phrase. Returns false as soon as a phrase can't be spoken. */
  async #speakPhrases(readingLife: Lifetime): Promise<boolean> {
    const phrases = this.createSpokenPhrases(this.#currentAnswer, this.settings)
    for (const phrase of phrases) {
      const isSpoken = await readingLife.unlessEnded(this.game.audio.sound([phrase], this.settings.speed))
      if (!isSpoken)
        return false
    }
    return true
  }

  stopReading(): void {
    this.#readingLife?.end()
  }

  #updateButton(isReading: boolean) {
    this.#buttonSprite.texture = this.game.getPicture(isReading ? 'soundOn' : 'sound')
    this.#buttonTarget.isDisabled = isReading
  }
}
