import type { Ref } from 'vue'
import type { DemonstrationAbacus } from './canvas'
import type { BeadSkin } from '@/utils/abacus/abacusSettings'
import { useLifetime } from '@/composables/useLifetime'
import { AudioCtrl } from '@/utils/audios'
import { Lifetime } from '@/utils/lifetime'
import { toast } from '@/utils/notice'
import { useDemonstrationAbacus } from './useDemonstrationAbacus'

/**
 * - `done`: the demonstration has finished.
 * - `refused`: it failed, and the user has seen an error message.
 * - `replaced`: another demonstration has started, the abacus was reset, or the user has left the screen.
 */
export type DemonstrationResult = 'done' | 'refused' | 'replaced'

interface DemonstrationPlayer {
  /** Whether the abacus is loading. */
  isLoading: Readonly<Ref<boolean>>
  /**
   * Stops the running demonstration and calls `demonstrate`, which throws an error with a message for the user if it
   * fails. `demonstrationLife` ends when the new demonstration is stopped. It doesn't end when the beads have finished,
   * because a spoken question may take longer.
   */
  runDemonstration: (demonstrate: (demonstrationLife: Lifetime) => Promise<void>) => Promise<DemonstrationResult>
  /** Throws an error with a message for the user if the abacus can't be loaded. */
  waitUntilLoaded: () => Promise<DemonstrationAbacus>
  pause: () => void
  play: () => void
  /** Stops the demonstration and sets all rods to 0. */
  reset: () => void
}

/** Shows an abacus in `host` and runs one demonstration at a time on it. In between, the beads can be draggable. */
export function useDemonstrationPlayer(host: Readonly<Ref<HTMLElement | null>>, getSkin: () => BeadSkin, isDraggable: () => boolean): DemonstrationPlayer {
  const life = useLifetime()
  const audio = AudioCtrl.getAC()
  life.onEnd(() => audio.stopSound())

  /** Owns the latest demonstration and its speech. */
  let latestLife = new Lifetime(life)
  /** False when the latest demonstration has finished, even if its question is still being spoken. */
  let isDemonstrating = false
  const { abacus, isLoading, waitUntilLoaded } = useDemonstrationAbacus(life, host, getSkin, () => isDraggable() && !isDemonstrating)

  function stop() {
    latestLife.end()
    isDemonstrating = false
    abacus.value?.stop()
  }

  return {
    isLoading,
    waitUntilLoaded,
    async runDemonstration(demonstrate) {
      stop()
      const demonstrationLife = latestLife = new Lifetime(life)
      isDemonstrating = true
      const replaced = new Promise<'replaced'>(resolve => demonstrationLife.onEnd(() => resolve('replaced')))
      const result = await Promise.race([replaced, waitForResult(demonstrate(demonstrationLife))])
      if (!demonstrationLife.hasEnded)
        isDemonstrating = false
      return result
    },
    pause() {
      abacus.value?.setPaused(true)
      audio.pauseSound()
    },
    play() {
      abacus.value?.setPaused(false)
      audio.playSound()
    },
    reset() {
      stop()
      abacus.value?.resetRods()
    },
  }
}

/** Waits until a demonstration has finished. If it fails, shows its error message. */
async function waitForResult(demonstration: Promise<void>): Promise<'done' | 'refused'> {
  try {
    await demonstration
    return 'done'
  }
  catch (error) {
    toast('error', (error as Error).message)
    return 'refused'
  }
}
