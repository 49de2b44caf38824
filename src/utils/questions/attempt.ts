/** Tells a person who can't know how the search works what to do about it. */
export const noneFound = '出题失败超过次数限制，请调整笔数或位数'

/** What a generator says that can't make what was asked for. */
export function complaint(make: () => unknown): string | undefined {
  try {
    make()
  }
  catch (error) {
    return (error as Error).message
  }
}

/**
 * Makes something until it is accepted. Every search of a generator goes through here, because one
 * that finds nothing would otherwise freeze the whole screen.
 */
export function attempt<T, S extends T>(make: () => T, accept: (made: T) => made is S, limit?: number): S
export function attempt<T>(make: () => T, accept: (made: T) => boolean, limit?: number): T
export function attempt<T>(make: () => T, accept: (made: T) => boolean, limit = 1000): T {
  for (let tries = 0; tries < limit; tries++) {
    const made = make()
    if (accept(made))
      return made
  }
  throw new Error(noneFound)
}

/** One that hasn't been asked yet. When hardly any other is found, all may come again. */
export function another<T>(asked: Set<string>, make: () => T): T {
  const most = Math.min(20, 2 + asked.size)
  for (let tries = 0; tries < most; tries++) {
    const made = make()
    const text = JSON.stringify(made)
    if (!asked.has(text)) {
      asked.add(text)
      return made
    }
  }
  asked.clear()
  return another(asked, make)
}
