/** Tests how the server starts and how it sends the built editions. */
import { readdirSync, readFileSync, statSync } from 'node:fs'
import { createPicturesAndSounds } from '../scripts/build'
import { expect, test } from './testSite'

test('if no picture or sound has changed, the next start doesn\'t write their list again, because its user may not be allowed to', async () => {
  const getWriteTime = () => statSync('.cache/art.json').mtimeMs
  const writeTime = getWriteTime()
  await createPicturesAndSounds()
  expect(getWriteTime()).toBe(writeTime)
})

test('every device gets compressed files, but the folder of an edition contains no compressed copies', async ({ request }) => {
  for (const device of ['first device', 'second device']) {
    const response = await request.get('/student/')
    expect(response.headers()['content-encoding'], device).toBe('gzip')
    expect(await response.text(), device).toBe(readFileSync('dist/student/index.html', 'utf8'))
  }
  // The build tools of Android refuse "main.js.gz" beside "main.js".
  expect(readdirSync('dist/student', { recursive: true, encoding: 'utf8' }).filter(name => name.endsWith('.gz'))).toEqual([])
})
