import { readFile } from 'node:fs/promises'

/** The text of files of this folder: a sound is made again when what made it has changed. */
export const tools = (...names: string[]) => Promise.all(names.map(name => readFile(new URL(`${name}.ts`, import.meta.url), 'utf8')))
