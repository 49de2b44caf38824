/** Measures the training service with the data of a large school, and compares it with the demonstration data. */
import type { ServiceMeasurement } from './serviceProcess'
import { execFileSync } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import process from 'node:process'
import { createDataFile } from '../../service/dataFile'
import { addDemoData } from '../../service/demo'
import { accountCounts, addSchoolYear } from './schoolYear'

function measureService(addData: Parameters<typeof createDataFile>[1], studentCount: number, teacherCount: number): ServiceMeasurement {
  const folder = mkdtempSync(join(tmpdir(), 'bench-'))
  try {
    const dataFile = join(folder, 'service.sqlite')
    createDataFile(dataFile, addData)
    const output = execFileSync(process.execPath, ['--import', 'tsx', 'scripts/bench/serviceProcess.ts', dataFile, `${studentCount}`, `${teacherCount}`], { encoding: 'utf8' })
    return JSON.parse(output)
  }
  finally {
    rmSync(folder, { recursive: true, force: true })
  }
}

export function printServiceBenchmark(): void {
  const demo = measureService(addDemoData, 30, 2)
  const school = measureService(addSchoolYear, accountCounts.student, accountCounts.teacher)
  console.log(`Training service with ${accountCounts.student} children after a school year, compared with the demonstration data:`)
  for (const [callName, time] of Object.entries(school.calls)) {
    const demoTime = demo.calls[callName]!
    // Times below 1 ms count as 1 ms, because they differ too much from run to run.
    const limit = Math.min(20, 3 * Math.max(1, demoTime))
    console.log(`${callName}: ${time.toFixed(1)} ms (limit ${limit.toFixed(1)} ms; demonstration ${demoTime.toFixed(1)} ms)`)
  }
  console.log(`start: ${school.start.toFixed(0)} ms (limit ${(demo.start + 1000).toFixed(0)} ms; demonstration ${demo.start.toFixed(0)} ms)`)
  console.log(`memory: ${school.memory.toFixed(0)} MB (limit 300 MB; demonstration ${demo.memory.toFixed(0)} MB)`)
}
