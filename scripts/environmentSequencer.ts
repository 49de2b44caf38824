import { readFileSync } from 'node:fs'
import { BaseSequencer } from 'vitest/node'

/**
 * Runs the unit test files that need a DOM first, then all others. In any other order, most workers would be replaced
 * after each file, because a worker can't change its environment.
 */
export class EnvironmentSequencer extends BaseSequencer {
  override async sort(files: Parameters<BaseSequencer['sort']>[0]): ReturnType<BaseSequencer['sort']> {
    const sortedFiles = await super.sort(files)
    const needsDom = new Map(sortedFiles.map(file => [file, readFileSync(file.moduleId, 'utf8').startsWith('// @vitest-environment')]))
    return sortedFiles.sort((first, second) => Number(needsDom.get(second)) - Number(needsDom.get(first)))
  }
}
