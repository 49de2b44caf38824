import { apiBaseUrl } from '@/config/buildSettings'

/** Returns the address of a user's avatar. Without a `path` from the service, returns a default picture. */
export function getAvatarUrl(path?: unknown, defaultPicture: 'boy' | 'girl' = 'boy'): string {
  return typeof path === 'string' && path ? apiBaseUrl + path : `./pixi/teacher/head_portrait/head_portrait_${defaultPicture}.png`
}
