import type { NavigationRequest } from './historyEntries'
import type { NavigationDecision } from './navigationGuards'
import type { Layer } from '@/utils/layers'
import { expect, it } from 'vitest'
import { decideNavigation } from './navigationGuards'

const dialog: Layer = { onBackButton() {} }
const drill: Layer = { onBackButton() {}, hasUnsavedWork: () => true }

it.each<[string, NavigationRequest, Layer[], NavigationDecision]>([
  ['allows "back" if no layer is open', { historyOffset: -1, leadsTo: 'otherScreen' }, [], 'allow'],
  ['skips the first history entry of the same screen', { historyOffset: -1, leadsTo: 'earlierEntry' }, [], 'skipEntry'],
  ['skips all earlier screens if the user was signed out', { historyOffset: -1, leadsTo: 'otherScreen', isSignedOut: true }, [], 'skipEntry'],
  ['closes the latest layer on "back"', { historyOffset: -1, leadsTo: 'earlierEntry' }, [drill, dialog], 'closeLayer'],
  ['closes the latest layer even if "back" would leave the screen', { historyOffset: -1, leadsTo: 'otherScreen' }, [dialog], 'closeLayer'],
  ['allows "forward" to the second history entry of the same screen', { historyOffset: 1, leadsTo: 'sameScreen' }, [], 'allow'],
  ['allows a link if no work would be lost', { historyOffset: 0, leadsTo: 'otherScreen' }, [dialog], 'allow'],
  ['allows going back several entries if no work would be lost', { historyOffset: -3, leadsTo: 'otherScreen' }, [dialog], 'allow'],
  ['asks for confirmation before it follows a link', { historyOffset: 0, leadsTo: 'otherScreen' }, [drill, dialog], drill],
  ['asks for confirmation before a typed address or "forward"', { historyOffset: 1, leadsTo: 'otherScreen' }, [dialog, drill], drill],
  ['asks for confirmation before it goes back several entries', { historyOffset: -3, leadsTo: 'otherScreen' }, [drill], drill],
  ['asks for no confirmation if the user was signed out', { historyOffset: 0, leadsTo: 'otherScreen', isSignedOut: true }, [drill, dialog], 'allow'],
])('%s', (_, navigation, openLayers, expectedDecision) => {
  expect(decideNavigation(navigation, openLayers)).toBe(expectedDecision)
})
