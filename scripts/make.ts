/** Makes everything that is served, without serving it. */
import { buildEditions, makeArt, writeSettings } from './build'

writeSettings()
await makeArt()
await buildEditions()
