/*
 * Finds the component of a drill type by its folder name under `calcPractice`, loads it on demand,
 * and throws if there is none.
 */
import type { Component } from 'vue'
import type { CalcType } from '@/config/drills'

const componentLoaders = import.meta.glob<Component>('../calcPractice/*/index.vue', { import: 'default' })

/** Lazy-loads the component that runs this type of drill. */
export async function loadDrillComponent(calcType: CalcType): Promise<Component> {
  const loadComponent = componentLoaders[`../calcPractice/${calcType}/index.vue`]
  if (!loadComponent)
    throw new Error(`There is no drill "${calcType}"`)
  return loadComponent()
}
