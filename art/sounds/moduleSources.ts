import { readFile } from 'node:fs/promises'

/** Returns the source code of modules in this folder. If this code changes, the sounds are created again. */
export const readModuleSources = (...moduleNames: string[]): Promise<string[]> => Promise.all(moduleNames.map(name => readFile(new URL(`${name}.ts`, import.meta.url), 'utf8')))
