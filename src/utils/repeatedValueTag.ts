/** Marks a value that is displayed twice in a row, so that the component that displays it detects a change. */

/** Applies `change` to a text, or to each text of a list. */
function changeTexts<T extends string | string[]>(value: T, change: (text: string) => string): T {
  return (typeof value === 'string' ? change(value) : value.map(change)) as T
}

/**
 * Adds a tag such as "_different_1700000000000" to a value that equals the previous value. The component that displays
 * the value must remove the tag with `numRemoveID`.
 */
export function numAddID<T extends string | string[]>(previous: T | undefined, next: T): T {
  if (String(previous) !== String(next))
    return next
  const tag = `_different_${Date.now()}`
  return changeTexts(next, text => text + tag)
}

/** Removes the tag that `numAddID` has added. Keeps numbers in a list, because old questions can contain them. */
export function numRemoveID<T extends string | string[]>(value: T): T {
  return changeTexts(value, text => /^([^_]*)_different_[^_]*$/.exec(text)?.[1] ?? text)
}
