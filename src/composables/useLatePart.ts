import type { Component } from 'vue'
import { shallowRef } from 'vue'
import { useGuard } from './useGuard'

/** A part of a screen that is too large to come before it is asked for. `fetch` tells whether it is there. */
export function useLatePart(load: () => Promise<{ default: Component }>) {
  const guard = useGuard()
  const part = shallowRef<Component>()
  const fetch = () => guard(async () => part.value ??= (await load()).default, { fail: '网络连接失败，请检查网络', recallable: true })
  return { part, fetch }
}
