/** Creates pictures and sounds, and builds both editions, without starting a server. Run by `npm test`. */
import { buildEditions, createArtFiles } from './build'

await createArtFiles()
await buildEditions()
