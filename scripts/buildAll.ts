/** Creates pictures and sounds, and builds both editions, without starting a server. Run by `npm test`. */
import { buildStudentAndTeacherEditions, createPicturesAndSounds } from './build'

await createPicturesAndSounds()
await buildStudentAndTeacherEditions()
