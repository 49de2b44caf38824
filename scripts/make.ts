/** Makes everything that is served, without serving it. */
import { buildEditions, makeArt } from './build'

await makeArt()
await buildEditions()
