import { createSpokenClip } from '../../service/speech'

const childCount = 30

/** Measures how long the children of a class wait if all hear new numbers at the same time. */
export async function printSpeechBenchmark(): Promise<void> {
  // The service speaks its first clip when it starts.
  await createSpokenClip('一', 1)
  const startTime = performance.now()
  // Each child uses a different speed, so that no two children share a clip.
  await Promise.all(Array.from({ length: childCount }, (_, child) => createSpokenClip('一千二百三十四', 1 + child / 1000)))
  const longestWait = performance.now() - startTime
  console.log(`spoken numbers for ${childCount} children at the same time: the last child waits ${longestWait.toFixed(0)} ms (limit 1000 ms)`)
}
