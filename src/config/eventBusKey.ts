/** The keys of the application event bus, by the edition whose screens listen. */
export const eventBusKey = {
  classroom: { INCIDENT: { keyDownEvent: 'keyDownEvent' } },
  student: { INCIDENT: { resizeEvent: 'resizeEvent' } },
  teacher: { INCIDENT: {} },
  testpaper: { INCIDENT: {} },
} as const
