import type { Layer, Outcome, Step } from './layers'
import { expect, it } from 'vitest'
import { outcome } from './layers'

const dialog: Layer = { back() {} }
const drill: Layer = { back() {}, loses: () => true }

it.each<[string, Step, Layer[], Outcome]>([
  ['leaves a screen', { by: -1 }, [], 'made'],
  ['passes the second entry of a screen', { by: -1, to: 'itself' }, [], 'on'],
  ['passes what was replaced', { by: -1, to: 'replaced' }, [], 'on'],
  ['closes the latest of what lies there', { by: -1, to: 'itself' }, [drill, dialog], 'back'],
  ['closes it also when pressed quickly', { by: -1 }, [dialog], 'back'],
  ['comes to the second entry again', { by: 1, to: 'itself' }, [], 'made'],
  ['follows a link', { by: 0 }, [dialog], 'made'],
  ['goes far back', { by: -3 }, [dialog], 'made'],
  ['asks before a link', { by: 0 }, [drill, dialog], drill],
  ['asks before a typed address, or the way forward', { by: 1 }, [dialog, drill], drill],
  ['asks before going far back', { by: -3 }, [drill], drill],
  ['asks nobody who has been signed out', { by: 0, out: true }, [drill, dialog], 'made'],
])('%s', (_, step, over, what) => {
  expect(outcome(step, over)).toBe(what)
})
