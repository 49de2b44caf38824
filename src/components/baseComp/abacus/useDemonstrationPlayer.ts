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
   * fails. `demonstrationLife` ends when the new demonstration is stopped or has finished.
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

  /** Lifetime of the latest demonstration. It ends when the demonstration has finished or is stopped. */
  let demonstration: Lifetime | undefined
  const isDemonstrating = () => demonstration?.hasEnded === false
  const { abacus, isLoading, waitUntilLoaded } = useDemonstrationAbacus(life, host, getSkin, () => isDraggable() && !isDemonstrating())

  function stop() {
    if (isDemonstrating())
      audio.stopSound()
    demonstration?.end()
    abacus.value?.stop()
  }

  return {
    isLoading,
    waitUntilLoaded,
    runDemonstration(demonstrate) {
      stop()
      const demonstrationLife = new Lifetime(life)
      demonstration = demonstrationLife
      return new Promise((resolve) => {
        // A demonstration that is stopped never continues, so it has no other result.
        demonstrationLife.onEnd(() => resolve('replaced'))
        void demonstrate(demonstrationLife)
          .then(() => 'done' as const, showError)
          .then(resolve)
          .finally(() => demonstrationLife.end())
      })
    },
    pause() {
      if (abacus.value)
        abacus.value.clock.isRunning = false
      audio.pauseSound()
    },
    play() {
      if (abacus.value)
        abacus.value.clock.isRunning = true
      audio.playSound()
    },
    reset() {
      stop()
      abacus.value?.resetRods()
    },
  }
}

function showError(error: Error): 'refused' {
  toast('error', error.message)
  return 'refused'
}
