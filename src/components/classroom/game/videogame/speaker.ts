import type { Sprite } from 'pixi.js'
import type { Game } from '../kit/game'
import type { Room, Target } from '../kit/room'
import type { Settings } from './rules'
import type { World } from './worlds/world'
import { Lifetime } from '@/utils/lifetime'
import { toast } from '@/utils/notice'
import { speakerSpot } from './rooms'

/** Reads questions aloud, and adds a button to the room that reads the current question again. */
export class Speaker {
  readonly #buttonSprite: Sprite
  readonly #buttonTarget: Target
  #currentAnswer = ''
  #readingLife?: Lifetime

  constructor(readonly game: Game, readonly room: Room, readonly phrases: NonNullable<World['read']>, readonly settings: Settings) {
    this.#buttonSprite = room.show(game.picture('sound'), speakerSpot.x, speakerSpot.y)
    this.#buttonTarget = room.touch(this.#buttonSprite, '再听一遍', () => this.read())
  }

  /**
   * Reads the question with this answer aloud. Without an answer, repeats the current question.
   * If a question is still being read, stops it first.
   */
  async read(answer = this.#currentAnswer): Promise<void> {
    this.hush()
    this.#currentAnswer = answer
    const { audio } = this.game
    const readingLife = this.#readingLife = new Lifetime(this.room.life)
    this.#updateButton(true)
    readingLife.own(() => this.#updateButton(false))
    const keepSoundPlaying = readingLife.own(() => audio.stopSound())

    let isSpoken = true
    for (const phrase of this.phrases(answer, this.settings))
      isSpoken &&= await readingLife.of(audio.sound([phrase], this.settings.speed))
    // The question has been read to its end. Don't stop the sound now, because another sound may be playing.
    keepSoundPlaying()
    readingLife.end()
    if (!isSpoken)
      toast('error', '没能读出题目，请检查网络，再点一下喇叭')
  }

  hush(): void {
    this.#readingLife?.end()
  }

  #updateButton(isReading: boolean) {
    this.#buttonSprite.texture = this.game.picture(isReading ? 'soundOn' : 'sound')
    this.#buttonTarget.off = isReading
  }
}
