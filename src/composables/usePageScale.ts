import { onMounted, watch } from 'vue'
import { edition } from '@/config/build'
import { useStore } from '@/store'
import { useLifetime } from './useLifetime'

/**
 * Design pixels to page pixels. The layout is 1920 wide; wider windows than 16:10 take it smaller so that
 * its height fits. The order of the operations fixes the last digits.
 */
export function scaleFactor(width: number, height: number) {
  const shape = width / height
  if (edition.desktop || shape <= 16 / 10)
    return width / 1920
  return shape > 16 / 9 ? width / (1200 / 9 * 20) : width / (1200 / 9 * 16)
}

/**
 * How much larger than designed a card may be: a wide window takes the scale of a phone, though a laptop's is higher.
 * `wide` is for what stands on one line, which leaves room on a phone too.
 */
export function roomFactors(width: number, height: number) {
  const scale = scaleFactor(width, height)
  const wide = Math.max(1, Math.min(width / scale / 1920, 1.25))
  return { wide, roomy: Math.max(1, Math.min(height / scale / 1240, wide)) }
}

/**
 * Pixels of a control kit to page pixels: its text of 14 is as large as ours of 31 design pixels, and never smaller than
 * the kit means it. Its stylesheets follow by themselves; the phone-style pickers want the height of their rows as a
 * number: `:option-height="kitPixels(44)"`.
 */
export function kitPixels(pixels: number) {
  return pixels * Math.max(1, 2.2 * Number(useStore().scaleNum))
}

/**
 * Sets the page's size variables, again when the device is turned. A keyboard that slides in takes height alone, and
 * changes nothing in the phone editions.
 */
export function usePageScale() {
  const store = useStore()
  const life = useLifetime()
  const set = (name: string, value: number | string) => document.body.style.setProperty(name, String(value))
  let width = 0
  let height = 0

  function rescale() {
    width = innerWidth
    height = innerHeight
    store.scaleNum = String(scaleFactor(width, height))
    set('--base-val', store.scaleNum)
    set('--kit-px', `${kitPixels(1)}px`)
    const { wide, roomy } = roomFactors(width, height)
    set('--wide', wide)
    set('--roomy', roomy)
    set('--base-xw', width / 100)
    set('--base-yh', height / 100)
    set('--base-mw', 1920 / width)
    set('--base-mh', 1080 / height)
  }

  rescale()
  // A phone's page view settles its size only after the first drawing.
  onMounted(() => life.after(10, rescale))

  let cancel = () => {}
  window.addEventListener('resize', () => {
    if (!edition.desktop && innerWidth === width && innerHeight <= height)
      return
    cancel()
    cancel = life.after(10, rescale)
  }, { signal: life.signal })

  if (edition.desktop)
    document.getElementById('app')!.className = 'AppCenterLayout'

  watch(() => store.isMainZoom, (zoomed) => {
    set('--base-main-color', zoomed ? '#FFFFFF' : '#5A2420')
    set('--base-main1-color', zoomed ? '#FFFFFF' : '#5A2320')
    document.body.style.overflow = zoomed ? 'hidden' : 'unset'
  }, { immediate: true })
}
