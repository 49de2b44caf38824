import type { Sprite, Texture } from 'pixi.js'
import type { Lifetime } from '@/utils/lifetime'
import { shallowRef, watchEffect } from 'vue'
import { AudioCtrl } from '@/utils/audios'

/** Switches the music of a game on and off. The music buttons of all open rooms show whether it is on. */
export class MusicSwitch {
  readonly #audio = AudioCtrl.getAC()
  readonly #isOn = shallowRef(true)

  /** Keeps the picture of a music button up to date until its room is closed. */
  addButton(button: Sprite, pictures: { on: Texture, off: Texture }, roomLife: Lifetime): void {
    const stopUpdating = watchEffect(() => {
      button.texture = this.#isOn.value ? pictures.on : pictures.off
    }, { flush: 'sync' })
    roomLife.onEnd(stopUpdating)
  }

  toggle(): void {
    if (!this.#isOn.value)
      return this.restart()
    this.#audio.pauseMusic()
    this.#isOn.value = false
  }

  /** Plays the music from the beginning, even if the child has switched it off. */
  restart(): void {
    this.#audio.playMusic()
    this.#isOn.value = true
  }
}
