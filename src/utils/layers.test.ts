import type { Layer, Outcome, Step } from './layers'
import { expect, it } from 'vitest'
import { outcome } from './layers'

const dialog: Layer = { back() {} }
const drill: Layer = { back() {}, loses: () => true }

it.each<[string, Step, Layer[], Outcome]>([
  ['allows "back" if no layer is open', { by: -1 }, [], 'made'],
  ['skips the additional history entry of the same screen', { by: -1, to: 'itself' }, [], 'on'],
  ['skips the history entry of a replaced screen', { by: -1, to: 'replaced' }, [], 'on'],
  ['closes the latest layer on "back"', { by: -1, to: 'itself' }, [drill, dialog], 'back'],
  ['closes the latest layer even if "back" would leave the screen', { by: -1 }, [dialog], 'back'],
  ['allows "forward" to the additional entry of the same screen', { by: 1, to: 'itself' }, [], 'made'],
  ['allows a link if no work would be lost', { by: 0 }, [dialog], 'made'],
  ['allows to go back several entries if no work would be lost', { by: -3 }, [dialog], 'made'],
  ['asks for confirmation before it follows a link', { by: 0 }, [drill, dialog], drill],
  ['asks for confirmation before a typed address or "forward"', { by: 1 }, [dialog, drill], drill],
  ['asks for confirmation before it goes back several entries', { by: -3 }, [drill], drill],
  ['asks for no confirmation if the user was signed out', { by: 0, out: true }, [drill, dialog], 'made'],
])('%s', (_, navigation, openLayers, expectedDecision) => {
  expect(outcome(navigation, openLayers)).toBe(expectedDecision)
})
