import type { Layer, Outcome, Step } from './layers'
import { expect, it } from 'vitest'
import { outcome } from './layers'

const dialog: Layer = { back() {} }
const drill: Layer = { back() {}, loses: () => true }

const back: Step = { by: -1, within: false }
const backWithin: Step = { by: -1, within: true }
const farBack: Step = { by: -3, within: false }
const forward: Step = { by: 1, within: false }
const forwardWithin: Step = { by: 1, within: true }
const link: Step = { by: 0, within: false }

it.each<[string, Step, Layer[], Outcome]>([
  ['leaves a screen', back, [], 'made'],
  ['passes the second entry of a screen', backWithin, [], 'on'],
  ['closes the latest of what lies there', backWithin, [drill, dialog], 'back'],
  ['closes it also when pressed quickly', back, [dialog], 'back'],
  ['comes to the second entry again', forwardWithin, [], 'made'],
  ['follows a link', link, [dialog], 'made'],
  ['goes far back', farBack, [dialog], 'made'],
  ['asks before a link', link, [drill, dialog], drill],
  ['asks before a typed address, or the way forward', forward, [dialog, drill], drill],
  ['asks before going far back', farBack, [drill], drill],
])('%s', (_, step, over, what) => {
  expect(outcome(step, over)).toBe(what)
})
