import { toast } from './notice'

/**
 * For the `input` event of a field under `v-model`, captured, so that `before` is still the text before it: refuses what goes
 * beyond the longest text, where it was put in, and says so. The browser's own `maxlength` would say nothing. An input method
 * finishes its word first. A longer text that was there before only grows no longer.
 */
export function refuseBeyond(longest: number, name: string, before: string, event: Event & { isComposing?: boolean }) {
  const field = event.target as HTMLInputElement | HTMLTextAreaElement
  const over = field.value.length - Math.max(longest, before.length)
  if (event.isComposing || over <= 0)
    return
  const end = field.selectionEnd!
  const start = end - over
  // A character of two units goes whole.
  field.setRangeText('', field.value.codePointAt(start - 1)! > 0xFFFF ? start - 1 : start, end, 'end')
  // Nothing was typed: what is said about it stays.
  if (field.value === before)
    event.stopPropagation()
  void toast('warning', `${name}不能超过${longest}个字`)
}
