import type { Component } from 'vue'
import type { Lifetime } from '@/utils/lifetime'
import { shallowRef } from 'vue'
import { layers } from '@/utils/layers'
import { remedies, whyMissing } from '@/utils/missingFiles'
import { useGuard } from './useGuard'

/**
 * Loads a part of the program that somebody waits for. It fails with what to tell them. If only a newer program has it, the
 * page is opened anew; where something would be lost by that, they choose the time.
 */
export async function fetchPart<Part>(life: Lifetime, load: () => Promise<Part>): Promise<Part> {
  try {
    return await life.of(load())
  }
  catch {
    const reason = await life.of(whyMissing())
    if (reason !== 'newer' || layers.some(({ loses }) => loses?.()))
      throw new Error(remedies[reason])
    location.reload()
    return new Promise(() => {})
  }
}

/** A part of a screen that is too large to come before it is asked for. `fetch` tells whether it is there. */
export function useLatePart(load: () => Promise<{ default: Component }>) {
  const guard = useGuard()
  const part = shallowRef<Component>()
  const fetch = () => guard(async life => part.value ??= (await fetchPart(life, load)).default, { fail: error => error.message, recallable: true })
  return { part, fetch }
}
