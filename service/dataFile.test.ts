import { expect, it, vi } from 'vitest'
import { openDataFile } from './dataFile'
import { createDataFilePath } from './testing'

vi.mock('node:fs', async importOriginal => ({
  ...await importOriginal<object>(),
  // Windows reports this error while another program has opened the file.
  renameSync() {
    throw Object.assign(new Error('EPERM: operation not permitted'), { code: 'EPERM', syscall: 'rename' })
  },
}))

it('says that other programs must be closed if the database can\'t be replaced', () => {
  expect(() => openDataFile(createDataFilePath(), true)).toThrow('Close all other programs')
})
