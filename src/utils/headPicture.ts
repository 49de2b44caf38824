import { apiBase } from '@/config/build'

/** The address of a head picture, which the service names by its path; a drawn child for whoever has none. */
export function headPicture(path?: unknown, otherwise: 'boy' | 'girl' = 'boy') {
  return typeof path === 'string' && path ? apiBase + path : `./pixi/teacher/head_portrait/head_portrait_${otherwise}.png`
}
