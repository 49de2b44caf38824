import { apiBase } from '@/config/build'

/** The address of a head picture, which the service names by its path; a drawn child for whoever has none. */
export function headPicture(path?: string, otherwise: 'boy' | 'girl' = 'boy') {
  return path ? apiBase + path : `./pixi/teacher/head_portrait/head_portrait_${otherwise}.png`
}
