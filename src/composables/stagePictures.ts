/** The pictures on the stages. Each is in the memory once, and only as long as a stage shows it. */
import type { Lifetime } from '@/utils/lifetime'
import { ImageSource, Texture } from 'pixi.js'
import { patiently } from '@/utils/patience'

interface Picture {
  texture: Promise<Texture>
  users: number
}

const pictures = new Map<string, Picture>()

async function load(url: string) {
  // Out of a file it is decoded beside the page; out of an image element the page would stand still meanwhile.
  const resource = await patiently(async signal => createImageBitmap(await (await fetch(url, { signal })).blob()))
  // Most are shown smaller than they are, and would lose their lines without smaller versions of themselves.
  return new Texture({ source: new ImageSource({ resource, autoGenerateMipmaps: true }) })
}

export function borrowPicture(life: Lifetime, url: string): Promise<Texture> {
  const picture = pictures.get(url) ?? { texture: load(url), users: 0 }
  const forget = () => pictures.get(url) === picture && pictures.delete(url)
  pictures.set(url, picture)
  picture.users++
  // Whoever asks next tries again.
  picture.texture.catch(forget)
  life.own(() => {
    picture.users--
    if (picture.users)
      return
    forget()
    picture.texture.then(texture => texture.destroy(true), () => {})
  })
  return picture.texture
}
