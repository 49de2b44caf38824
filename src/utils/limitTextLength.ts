import { toast } from './notice'

/**
 * Limits the length of a text field and shows a warning if the new text is too long. The attribute `maxlength` would
 * show no warning. An old text that is already too long may stay, but can't become longer.
 *
 * Call it for the `input` event in the capture phase, because then `previousText` (the value of `v-model`) isn't
 * updated yet.
 */
export function limitTextLength(maxLength: number, fieldName: string, previousText: string, event: Event): void {
  const field = event.target as (HTMLInputElement | HTMLTextAreaElement) & { composing?: boolean }
  const excessLength = field.value.length - Math.max(maxLength, previousText.length)
  // While the user composes a Chinese word, its letters don't count yet. `v-model` sets `composing` in all browsers, and
  // fires another `input` event after the composition. `event.isComposing` is missing in older versions of Safari.
  if (!field.composing && excessLength > 0) {
    // Remove the excess from the end of the inserted text, not from the end of the field.
    const end = field.selectionEnd!
    const start = end - excessLength
    // An emoji has two UTF-16 units. Remove both, otherwise an invalid character would remain.
    field.setRangeText('', field.value.codePointAt(start - 1)! > 0xFFFF ? start - 1 : start, end, 'end')
    void toast('warning', `${fieldName}不能超过${maxLength}个字`)
  }
  // If the text hasn't changed, hide the event from other listeners, because they would close the visible warnings.
  // Firefox fires such an event after each composition.
  if (field.value === previousText)
    event.stopPropagation()
}
