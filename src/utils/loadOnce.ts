/**
 * Calls `load` only once for each key, and keeps its promise in `startedLoads`. If loading fails, the next call tries
 * again.
 */
export function loadOnce<Key, Value>(startedLoads: Map<Key, Promise<Value>>, key: Key, load: () => Promise<Value>): Promise<Value> {
  let loading = startedLoads.get(key)
  if (!loading) {
    startedLoads.set(key, loading = load())
    loading.catch(() => startedLoads.delete(key))
  }
  return loading
}
