type EventHandler = (payload: Event) => void

const handlers = new Map<string, Set<EventHandler>>()

/** Event bus of the application. It connects screens that don't import each other. */
export const eventBus = {
  emit: (key: string, payload: Event) => handlers.get(key)?.forEach(handler => handler(payload)),
  on(key: string, handler: EventHandler) {
    handlers.set(key, (handlers.get(key) ?? new Set()).add(handler))
  },
  /** Removes all handlers of this event, also the handlers of other screens. */
  off: (key: string) => handlers.delete(key),
}
