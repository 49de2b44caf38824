interface SequenceSearch<Item> {
  length: number
  /** Returns the items that can follow the given ones, in the order in which to try them. */
  getNextItems: (items: readonly Item[]) => readonly Item[]
  /** Returns whether a sequence of the wanted length is accepted. */
  isValid: (items: readonly Item[]) => boolean
  /**
   * Returns what decides how the given items can be continued. If two incomplete sequences have the same length and the
   * same key, either both can be completed or neither.
   */
  getKey: (items: readonly Item[]) => string
}

/**
 * Finds a valid sequence of items by depth-first search: adds items until none can follow, then goes back and tries the
 * next one. Returns undefined if no sequence is valid.
 */
export function findSequence<Item>({ length, getNextItems, isValid, getKey }: SequenceSearch<Item>): readonly Item[] | undefined {
  /** Lengths and keys of the sequences that can't be completed. They aren't tried a second time. */
  const deadEnds = new Set<string>()

  function completeSequence(items: readonly Item[]): readonly Item[] | undefined {
    if (items.length === length)
      return isValid(items) ? items : undefined
    const lengthAndKey = `${items.length} ${getKey(items)}`
    if (deadEnds.has(lengthAndKey))
      return undefined
    for (const item of getNextItems(items)) {
      const sequence = completeSequence([...items, item])
      if (sequence)
        return sequence
    }
    deadEnds.add(lengthAndKey)
    return undefined
  }

  return completeSequence([])
}
