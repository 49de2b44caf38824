import { onMounted, watch } from 'vue'
import { currentEdition } from '@/config/buildSettings'
import { useStore } from '@/store'
import { useLifetime } from './useLifetime'

/**
 * Returns the size of one design pixel in CSS pixels. The layout is 1920 design pixels wide. In windows wider than
 * 16:10, everything is smaller, so that the height fits. Don't reorder the arithmetic, because rounding would change.
 */
export function calculatePageScale(windowWidth: number, windowHeight: number): number {
  const aspectRatio = windowWidth / windowHeight
  if (currentEdition.isDesktop || aspectRatio <= 16 / 10)
    return windowWidth / 1920
  return aspectRatio > 16 / 9 ? windowWidth / (1200 / 9 * 20) : windowWidth / (1200 / 9 * 16)
}

/**
 * Returns how much cards may grow, as factors from 1 to 1.25. Wide windows have free space, because their page scale is
 * smaller. `wide` is for content in one row, which needs only free width. `roomy` is for content that also needs free
 * height.
 */
export function calculateCardScaleFactors(windowWidth: number, windowHeight: number): { wide: number, roomy: number } {
  const scale = calculatePageScale(windowWidth, windowHeight)
  const wide = Math.max(1, Math.min(windowWidth / scale / 1920, 1.25))
  return { wide, roomy: Math.max(1, Math.min(windowHeight / scale / 1240, wide)) }
}

/**
 * Converts pixels of a UI library to CSS pixels, so that its text is as large as this application's text. The
 * stylesheets of the libraries are converted automatically. Use this function for sizes in props, such as
 * `option-height`.
 */
export function uiLibraryToCssPixels(libraryPixels: number): number {
  // The text of the libraries is 14 px high. This makes it as large as 31 design pixels, but never smaller than 14 px.
  return libraryPixels * Math.max(1, 2.2 * Number(useStore().scaleNum))
}

const isTypingOnTouchScreen = () => matchMedia('(pointer: coarse)').matches && !!document.querySelector(':read-write:focus')

/** Sets the CSS variables for sizes on `body`, and updates them when the window size changes. */
export function usePageScaling(): void {
  const store = useStore()
  const life = useLifetime()
  const setCssVariable = (name: string, value: number | string) => document.body.style.setProperty(name, String(value))
  let width = 0
  let height = 0

  function updateSizes() {
    width = innerWidth
    height = innerHeight
    store.scaleNum = String(calculatePageScale(width, height))
    setCssVariable('--base-val', store.scaleNum)
    setCssVariable('--kit-px', `${uiLibraryToCssPixels(1)}px`)
    const { wide, roomy } = calculateCardScaleFactors(width, height)
    setCssVariable('--wide', wide)
    setCssVariable('--roomy', roomy)
    setCssVariable('--base-xw', width / 100)
    setCssVariable('--base-yh', height / 100)
    setCssVariable('--base-mw', 1920 / width)
    setCssVariable('--base-mh', 1080 / height)
  }

  updateSizes()
  // In the native phone app, the page gets its final size only after the first rendering.
  onMounted(() => life.runAfter(10, updateSizes))

  let cancelUpdate = () => {}
  window.addEventListener('resize', () => {
    // Ignore an on-screen keyboard, which makes the window lower but not narrower.
    if (!currentEdition.isDesktop && innerWidth === width && innerHeight <= height && isTypingOnTouchScreen())
      return
    cancelUpdate()
    cancelUpdate = life.runAfter(10, updateSizes)
  }, { signal: life.signal })

  if (currentEdition.isDesktop)
    document.getElementById('app')!.className = 'AppCenterLayout'

  watch(() => store.isMainZoom, (isZoomed) => {
    setCssVariable('--base-main-color', isZoomed ? '#FFFFFF' : '#5A2420')
    setCssVariable('--base-main1-color', isZoomed ? '#FFFFFF' : '#5A2320')
    document.body.style.overflow = isZoomed ? 'hidden' : 'unset'
  }, { immediate: true })
}
