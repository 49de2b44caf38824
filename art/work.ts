/** One file that the screens load, and what it is made from. */
export interface Work {
  /** Where it belongs below `public/pixi/`. */
  file: string
  /** Everything that decides the result, as text; the file is made again only when this changes. */
  source: string
  make: () => Promise<Uint8Array>
}
