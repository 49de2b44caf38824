/** Page-wide happenings, for screens that are far apart. */
type Handler = (payload: Event) => void

const handlers = new Map<string, Set<Handler>>()

export const bus = {
  emit: (key: string, payload: Event) => handlers.get(key)?.forEach(handler => handler(payload)),
  on(key: string, handler: Handler) {
    handlers.set(key, (handlers.get(key) ?? new Set()).add(handler))
  },
  /** Removes everybody's handlers. */
  off: (key: string) => handlers.delete(key),
}
