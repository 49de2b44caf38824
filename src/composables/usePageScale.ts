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
 * Sets the page's size variables. The phone editions do so once a run, since a keyboard that slides in also
 * resizes the window; the desktop editions follow every resize.
 */
export function usePageScale() {
  const store = useStore()
  const life = useLifetime()
  const set = (name: string, value: number | string) => document.body.style.setProperty(name, String(value))

  function rescale() {
    const { innerWidth: width, innerHeight: height } = window
    store.scaleNum = String(scaleFactor(width, height))
    set('--base-val', store.scaleNum)
    set('--base-xw', width / 100)
    set('--base-yh', height / 100)
    set('--base-mw', 1920 / width)
    set('--base-mh', 1080 / height)
  }

  rescale()
  // A phone's page view settles its size only after the first drawing.
  onMounted(() => life.after(10, rescale))

  if (edition.desktop) {
    document.getElementById('app')!.className = 'AppCenterLayout'
    let cancel = () => {}
    window.addEventListener('resize', () => {
      cancel()
      cancel = life.after(10, rescale)
    }, { signal: life.signal })
  }

  watch(() => store.isMainZoom, (zoomed) => {
    set('--base-main-color', zoomed ? '#FFFFFF' : '#5A2420')
    set('--base-main1-color', zoomed ? '#FFFFFF' : '#5A2320')
    document.body.style.overflow = zoomed ? 'hidden' : 'unset'
  }, { immediate: true })
}
