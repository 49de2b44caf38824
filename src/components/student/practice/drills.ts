import type { Component } from 'vue'
import type { CalcType } from '@/config/drills'

const files = import.meta.glob<Component>('../calcPractice/*/index.vue', { import: 'default' })

/** The screen that runs a kind of drill; each loads when it is first needed. */
export async function loadDrill(calcType: CalcType): Promise<Component> {
  const load = files[`../calcPractice/${calcType}/index.vue`]
  if (!load)
    throw new Error(`There is no drill "${calcType}"`)
  return load()
}
