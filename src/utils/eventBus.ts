type EventHandler = (payload: Event) => void

const handlers = new Map<string, Set<EventHandler>>()

/** Event bus of the application. Screens use it as `$bus`, for example to react when the size of the window changes. */
export const eventBus = {
  emit: (key: string, payload: Event) => handlers.get(key)?.forEach(handler => handler(payload)),
  on(key: string, handler: EventHandler) {
    handlers.set(key, (handlers.get(key) ?? new Set()).add(handler))
  },
  /** Removes all handlers of this event, including those of other screens. */
  off: (key: string) => handlers.delete(key),
}
