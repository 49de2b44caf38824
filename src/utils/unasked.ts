/** What the program does by itself, such as reading again what didn't come. Nobody waits for it, or hears that it failed. */
let isOn = false
export const isUnasked = () => isOn

/** Holds for what `work` begins at once. */
export function unasked<T>(work: () => T): T {
  isOn = true
  try {
    return work()
  }
  finally {
    isOn = false
  }
}
