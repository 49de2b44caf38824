/** Event names of the application's event bus, grouped by the edition that listens to the events. */
export const eventBusKey = {
  classroom: { INCIDENT: { keyDownEvent: 'keyDownEvent' } },
  student: { INCIDENT: { resizeEvent: 'resizeEvent' } },
  teacher: { INCIDENT: {} },
  testpaper: { INCIDENT: {} },
} as const
