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
  /**
   * Waits until a demonstration can start. Throws an error with a message for the user if the abacus can't be loaded.
   */
  waitUntilLoaded: () => Promise<DemonstrationAbacus>
}

/** Shows a demonstration abacus in `host` when the component is mounted, and changes its beads with `getSkin`. */
export function useDemonstrationAbacus(life: Lifetime, host: Readonly<Ref<HTMLElement | null>>, getSkin: () => BeadSkin, canDrag: () => boolean): LoadingAbacus {
  const abacus = shallowRef<DemonstrationAbacus>()
  watch(getSkin, skin => abacus.value?.changeSkin(skin))

  /** Shows the canvas and its pictures. Returns undefined if they can't be loaded. */
  async function loadAbacus(): Promise<DemonstrationAbacus | undefined> {
    try {
      const { showDemonstrationAbacus } = await loadModuleOrReloadPage(life, () => import('./canvas'))
      abacus.value = await life.unlessEnded(showDemonstrationAbacus(life, host.value!, abacusGeometries.demonstration, canDrag))
      await abacus.value.loadPictures(getSkin())
      return abacus.value
    }
    catch {
      return undefined
    }
  }

  const loading = new Promise<DemonstrationAbacus | undefined>(resolve => onMounted(() => resolve(loadAbacus())))
  const isLoading = ref(true)
  void loading.then(() => isLoading.value = false)

  async function waitUntilLoaded(): Promise<DemonstrationAbacus> {
    const loadedAbacus = await loading
    if (!loadedAbacus)
      throw new Error('算盘加载失败，请重新打开本页')
    await loadedAbacus.handsLoaded
    return loadedAbacus
  }

  return { abacus, isLoading, waitUntilLoaded }
}
