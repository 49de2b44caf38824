import { apiBase } from '@/config/build'

/** Returns the address of a user's avatar. Without a `path` from the service, returns a default picture. */
export function headPicture(path?: unknown, defaultPicture: 'boy' | 'girl' = 'boy'): string {
  return typeof path === 'string' && path ? apiBase + path : `./pixi/teacher/head_portrait/head_portrait_${defaultPicture}.png`
}
