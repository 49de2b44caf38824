import type { Layer, NavigationDecision, NavigationRequest } from './layers'
import { expect, it } from 'vitest'
import { decideNavigation } from './layers'

const dialog: Layer = { onBackButton() {} }
const drill: Layer = { onBackButton() {}, hasUnsavedWork: () => true }

it.each<[string, NavigationRequest, Layer[], NavigationDecision]>([
  ['allows "back" if no layer is open', { historyOffset: -1 }, [], 'made'],
  ['skips the additional history entry of the same screen', { historyOffset: -1, additionalEntry: 'itself' }, [], 'on'],
  ['skips the history entry of a replaced screen', { historyOffset: -1, additionalEntry: 'replaced' }, [], 'on'],
  ['closes the latest layer on "back"', { historyOffset: -1, additionalEntry: 'itself' }, [drill, dialog], 'back'],
  ['closes the latest layer even if "back" would leave the screen', { historyOffset: -1 }, [dialog], 'back'],
  ['allows "forward" to the additional entry of the same screen', { historyOffset: 1, additionalEntry: 'itself' }, [], 'made'],
  ['allows a link if no work would be lost', { historyOffset: 0 }, [dialog], 'made'],
  ['allows going back several entries if no work would be lost', { historyOffset: -3 }, [dialog], 'made'],
  ['asks for confirmation before it follows a link', { historyOffset: 0 }, [drill, dialog], drill],
  ['asks for confirmation before a typed address or "forward"', { historyOffset: 1 }, [dialog, drill], drill],
  ['asks for confirmation before it goes back several entries', { historyOffset: -3 }, [drill], drill],
  ['asks for no confirmation if the user was signed out', { historyOffset: 0, isSignedOut: true }, [drill, dialog], 'made'],
])('%s', (_, navigation, openLayers, expectedDecision) => {
  expect(decideNavigation(navigation, openLayers)).toBe(expectedDecision)
})
