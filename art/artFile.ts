/** A generated file that the screens load: a picture, a sound or an animation. */
export interface ArtFile {
  /** Path below `public/pixi/`. */
  file: string
  /** Everything that the content depends on, as text. When this text changes, the file is created again. */
  source: string
  make: () => Promise<Uint8Array>
}
