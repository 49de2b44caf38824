/** Creates a temporary folder for all files that the unit tests write. Deletes the folder after the test run. */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import process from 'node:process'

export default function createTemporaryFolder(): () => void {
  const folder = process.env.TMPDIR = mkdtempSync(join(tmpdir(), 'unit-tests-'))
  return () => rmSync(folder, { recursive: true, force: true })
}
