import type { Component } from 'vue'
import type { Lifetime } from '@/utils/lifetime'
import { shallowRef } from 'vue'
import { layers } from '@/utils/layers'
import { remedies, whyMissing } from '@/utils/missingFiles'
import { useGuard } from './useGuard'

/**
 * Loads a lazy-loaded module. If this fails because a newer version of the application was deployed, the page is
 * reloaded, unless the user would lose data. In all other cases, the thrown error contains a message for the user.
 */
export async function fetchPart<Module>(life: Lifetime, importModule: () => Promise<Module>): Promise<Module> {
  try {
    return await life.of(importModule())
  }
  catch {
    const reason = await life.of(whyMissing())
    if (reason !== 'newer' || layers.some(({ loses }) => loses?.()))
      throw new Error(remedies[reason])
    location.reload()
    return new Promise(() => {})
  }
}

/** Loads a large component only when `loadComponent` is called. `loadComponent` returns whether this has succeeded. */
export function useLatePart(importComponent: () => Promise<{ default: Component }>) {
  const guard = useGuard()
  const component = shallowRef<Component>()
  const loadComponent = () => guard(async life => component.value ??= (await fetchPart(life, importComponent)).default, { fail: error => error.message, recallable: true })
  return { part: component, fetch: loadComponent }
}
