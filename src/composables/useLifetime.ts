import { onScopeDispose } from 'vue'
import { Lifetime } from '@/utils/lifetime'

/** Returns a lifetime that ends when the component is unmounted. */
export function useLifetime(): Lifetime {
  const life = new Lifetime()
  onScopeDispose(() => life.end())
  return life
}
