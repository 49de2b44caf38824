/** What the unit tests write lies in a folder of their run, and goes with it. */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import process from 'node:process'

export default function begin() {
  const folder = process.env.TMPDIR = mkdtempSync(join(tmpdir(), 'unit-tests-'))
  return () => rmSync(folder, { recursive: true, force: true })
}
