/** Creates pictures and sounds, and builds both editions, without starting a server. Run by `npm test`. */
import { buildEditions, makeArt } from './build'

await makeArt()
await buildEditions()
