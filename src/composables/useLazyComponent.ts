import type { Component, ShallowRef } from 'vue'
import type { Lifetime } from '@/utils/lifetime'
import { shallowRef } from 'vue'
import { layers } from '@/utils/layers'
import { findLoadingErrorReason, loadingErrorMessages } from '@/utils/loadingErrors'
import { useGuard } from './useGuard'

/**
 * Loads a lazy-loaded module. If this fails because a newer version of the application was deployed, the page is
 * reloaded, unless the user would lose data. After all other failures, throws an error with a message for the user.
 */
export async function loadModuleOrReloadPage<Module>(life: Lifetime, importModule: () => Promise<Module>): Promise<Module> {
  try {
    return await life.unlessEnded(importModule())
  }
  catch {
    const reason = await life.unlessEnded(findLoadingErrorReason())
    if (reason !== 'newer' || layers.some(({ hasUnsavedWork }) => hasUnsavedWork?.()))
      throw new Error(loadingErrorMessages[reason])
    location.reload()
    return new Promise(() => {})
  }
}

/** Loads a large component only when `loadComponent` is called. `loadComponent` returns whether this has succeeded. */
export function useLazyComponent(importComponent: () => Promise<{ default: Component }>): { component: ShallowRef<Component | undefined>, loadComponent: () => Promise<boolean> } {
  const guard = useGuard()
  const component = shallowRef<Component>()
  const loadComponent = () => guard(async life => component.value ??= (await loadModuleOrReloadPage(life, importComponent)).default, { errorMessage: error => error.message, isCancellable: true })
  return { component, loadComponent }
}
