import type { Sprite } from 'pixi.js'
import type { Game } from '../kit/game'
import type { Room, Target } from '../kit/room'
import type { Settings } from './rules'
import type { World } from './worlds/world'
import { Lifetime } from '@/utils/lifetime'
import { toast } from '@/utils/notice'
import { speakerSpot } from './rooms'

/** Reads a question aloud, and again when it is tapped. */
export class Speaker {
  readonly #sprite: Sprite
  readonly #target: Target
  #answer = ''
  #reading?: Lifetime

  constructor(readonly game: Game, readonly room: Room, readonly phrases: NonNullable<World['read']>, readonly settings: Settings) {
    this.#sprite = room.show(game.picture('sound'), speakerSpot.x, speakerSpot.y)
    this.#target = room.touch(this.#sprite, '再听一遍', () => this.read())
  }

  /** One question at a time, phrase after phrase. */
  async read(answer = this.#answer) {
    this.hush()
    this.#answer = answer
    const { audio } = this.game
    const reading = this.#reading = new Lifetime(this.room.life)
    this.#show(true)
    reading.own(() => this.#show(false))
    const spoken = reading.own(() => audio.stopSound())

    let isHeard = true
    for (const phrase of this.phrases(answer, this.settings))
      isHeard &&= await reading.of(audio.sound([phrase], this.settings.speed))
    // What sounds now is something else.
    spoken()
    reading.end()
    if (!isHeard)
      toast('error', '没能读出题目，请检查网络，再点一下喇叭')
  }

  hush() {
    this.#reading?.end()
  }

  #show(isReading: boolean) {
    this.#sprite.texture = this.game.picture(isReading ? 'soundOn' : 'sound')
    this.#target.off = isReading
  }
}
