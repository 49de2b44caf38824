import type { FunctionalComponent } from 'vue'
import { h } from 'vue'

/** A list with commas between its entries. A long one goes on in a new line between two of them, never within one. */
export const Joined: FunctionalComponent<{ list: readonly (string | number)[] }> = ({ list }) =>
  list.flatMap((entry, at) => [at ? [',', h('wbr')] : '', h('span', { style: 'white-space: nowrap' }, entry)])

Joined.props = ['list']
