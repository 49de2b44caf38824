/** Loads the pictures and sounds of a game, and finds loaded pictures by their names. */
import type { Texture } from 'pixi.js'
import type { NamedPicture, Outline } from './pictureFiles'
import type { CanvasStage } from '@/composables/canvasStage'
import type { Lifetime } from '@/utils/lifetime'
import { shallowReactive } from 'vue'
import { AudioCtrl } from '@/utils/audios'
import { showLoadingError } from '@/utils/loadingErrors'
import { retry } from '@/utils/retry'
import { loadPictureFile } from './pictureFiles'

/** What needs the files: a room, the whole game, or a choice of the child. */
export interface FileUser {
  /** Ends when the files aren't needed any more. */
  life: Lifetime
  /** Called if a file can't be loaded. */
  closeWithoutFiles: () => void
}

export class GameFiles {
  /** Files that are loading. A spinner is displayed until this set is empty. */
  readonly pendingLoads = shallowReactive(new Set<Promise<unknown>>())
  readonly #stage: CanvasStage
  readonly #loadedFiles = new Map<string, readonly NamedPicture[]>()
  readonly #pictures = new Map<string, NamedPicture>()

  constructor(stage: CanvasStage) {
    this.#stage = stage
  }

  /**
   * Loads picture files by their paths (see `loadPictureFile`). If two files contain a picture with the same name, the
   * file that was requested last is used, even if it was loaded before.
   */
  async loadPictures(paths: readonly string[], user: FileUser): Promise<void> {
    const loadingFiles = paths.map(path => this.#loadFileOnce(path))
    const files = await this.#waitForFiles(Promise.all(loadingFiles), user)
    for (const picture of files.flat())
      this.#pictures.set(picture.name, picture)
  }

  async #loadFileOnce(path: string): Promise<readonly NamedPicture[]> {
    const pictures = this.#loadedFiles.get(path) ?? await loadPictureFile(this.#stage, path)
    this.#loadedFiles.set(path, pictures)
    return pictures
  }

  async loadSounds(names: readonly string[], user: FileUser): Promise<void> {
    const loadingSounds = retry(async () => {
      const areAllLoaded = await AudioCtrl.getAC().load(names)
      if (!areAllLoaded)
        throw new Error('A sound is missing')
    })
    await this.#waitForFiles(loadingSounds, user)
  }

  /**
   * Waits until all files are loaded. If a file can't be loaded or the files aren't needed any more, the returned
   * promise never resolves, so the caller doesn't continue.
   */
  async #waitForFiles<T>(loading: Promise<T>, { life, closeWithoutFiles }: FileUser): Promise<T> {
    this.pendingLoads.add(loading)
    const hideSpinner = () => this.pendingLoads.delete(loading)
    life.onEnd(hideSpinner)
    try {
      return await life.unlessEnded(loading).finally(hideSpinner)
    }
    catch {
      void showLoadingError()
      closeWithoutFiles()
      return new Promise<never>(() => {})
    }
  }

  getPicture(name: string): Texture {
    const picture = this.#pictures.get(name)
    if (!picture)
      throw new Error(`The picture ${name} hasn't been loaded`)
    return picture.texture
  }

  /** Returns an empty list if the atlas has no outline for this picture. */
  getOutline(name: string): Outline {
    return this.#pictures.get(name)?.outline ?? []
  }

  /** Returns the names of all loaded pictures that begin with `prefix`, in the order in which they were loaded. */
  findPictureNames(prefix: string): string[] {
    return [...this.#pictures.keys()].filter(name => name.startsWith(prefix))
  }
}
