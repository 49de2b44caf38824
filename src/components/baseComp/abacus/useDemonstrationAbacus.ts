import type { Ref, ShallowRef } from 'vue'
import type { DemonstrationAbacus } from './canvas'
import type { BeadSkin } from '@/utils/abacus/abacusSettings'
import type { Lifetime } from '@/utils/lifetime'
import { onMounted, ref, shallowRef, watch } from 'vue'
import { loadModuleOrReloadPage } from '@/composables/useLazyComponent'
import { abacusGeometries } from '@/utils/abacus/canvasGeometry'

interface LoadingAbacus {
  /** Undefined until the canvas exists. Its pictures may still be loading then. */
  abacus: Readonly<ShallowRef<DemonstrationAbacus | undefined>>
  /** Whether the canvas or its pictures are loading. */
  isLoading: Readonly<Ref<boolean>>
  /** Resolves when everything that a demonstration needs is loaded. Its error has a message for the user. */
  loadedAbacus: Promise<DemonstrationAbacus>
}

/** Shows a demonstration abacus in `host` when the component is mounted, and changes its beads with `getSkin`. */
export function useDemonstrationAbacus(life: Lifetime, host: Readonly<Ref<HTMLElement | null>>, getSkin: () => BeadSkin, canDrag: () => boolean): LoadingAbacus {
  const abacus = shallowRef<DemonstrationAbacus>()
  const isLoading = ref(true)

  async function loadAbacus() {
    try {
      const { showDemonstrationAbacus } = await loadModuleOrReloadPage(life, () => import('./canvas'))
      abacus.value = await life.unlessEnded(showDemonstrationAbacus(life, host.value!, abacusGeometries.demonstration, canDrag))
      await abacus.value.loadPictures(getSkin())
    }
    catch (error) {
      throw new Error('算盘加载失败，请重新打开本页', { cause: error })
    }
    finally {
      isLoading.value = false
    }
    await abacus.value.handsLoaded
    return abacus.value
  }

  const mounted = new Promise<void>(resolve => onMounted(resolve))
  const loadedAbacus = mounted.then(loadAbacus)
  // Ignore the error here: it is shown as a message when a demonstration starts.
  loadedAbacus.catch(() => {})
  // If the new pictures can't be loaded, the abacus keeps the old pictures.
  watch(getSkin, skin => abacus.value?.loadPictures(skin).catch(() => {}))

  return { abacus, isLoading, loadedAbacus }
}
