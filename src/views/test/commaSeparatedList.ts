import type { FunctionalComponent } from 'vue'
import { h } from 'vue'

/** Displays a list with commas between the entries. Lines break only after a comma, never within an entry. */
export const CommaSeparatedList: FunctionalComponent<{ list: readonly (string | number)[] }> = ({ list }) =>
  list.flatMap((entry, index) => [index ? [',', h('wbr')] : '', h('span', { style: 'white-space: nowrap' }, entry)])

CommaSeparatedList.props = ['list']
