import { onScopeDispose } from 'vue'
import { Lifetime } from '@/utils/lifetime'

/** A lifetime that ends with the component. */
export function useLifetime() {
  const life = new Lifetime()
  onScopeDispose(() => life.end())
  return life
}
