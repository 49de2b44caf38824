/** Textures for screens that draw on a canvas. Each picture is in memory only once, and only while a screen uses it. */
import type { Lifetime } from '@/utils/lifetime'
import { ImageSource, Texture } from 'pixi.js'
import { loadFile } from '@/utils/loadFile'
import { retryFile } from '@/utils/retry'

interface SharedTexture {
  texture: Promise<Texture>
  userCount: number
}

const sharedTextures = new Map<string, SharedTexture>()

async function loadTexture(url: string) {
  // `createImageBitmap` decodes the picture in the background. An <img> element would freeze the page while decoding.
  const resource = await retryFile(url, async signal => createImageBitmap(await (await loadFile(url, signal)).blob()))
  // Most pictures are displayed smaller than their original size. Without mipmaps, thin lines would disappear.
  return new Texture({ source: new ImageSource({ resource, autoGenerateMipmaps: true }) })
}

/**
 * Loads a picture as a texture, or reuses the texture if it is already loaded. The texture is destroyed when the last
 * `life` that uses it ends.
 */
export function loadSharedTexture(life: Lifetime, url: string): Promise<Texture> {
  const shared = sharedTextures.get(url) ?? { texture: loadTexture(url), userCount: 0 }
  const removeFromCache = () => sharedTextures.get(url) === shared && sharedTextures.delete(url)
  sharedTextures.set(url, shared)
  shared.userCount++
  // After a failure, the next call must load the picture again.
  shared.texture.catch(removeFromCache)
  life.onEnd(() => {
    shared.userCount--
    if (shared.userCount)
      return
    removeFromCache()
    shared.texture.then(texture => texture.destroy(true), () => {})
  })
  return shared.texture
}
