import process from 'node:process'
import { expect, it, vi } from 'vitest'
// @ts-expect-error -- This script has no types, because it also runs before the packages are installed.
import { checkNodeVersion } from './prepare.js'

it('accepts only the versions of Node that the build tools support', () => {
  const isAccepted = (version: string) => {
    vi.spyOn(process, 'versions', 'get').mockReturnValue({ ...process.versions, node: version })
    try {
      checkNodeVersion()
      return true
    }
    catch {
      return false
    }
  }
  expect(['20.19.0', '22.13.0', '24.0.0', '25.1.0', '26.0.0'].filter(version => !isAccepted(version))).toEqual([])
  expect(['18.20.0', '20.18.3', '21.7.3', '22.12.0', '23.11.1'].filter(isAccepted)).toEqual([])
})
