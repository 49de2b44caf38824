/**
 * If less than this part of `.edge` is visible, more content follows. Then 1 / 1.3 = 77% is visible. In Safari, it can be
 * 82%, because Safari rounds the height of the scrollable area to whole pixels.
 */
const minVisiblePartAtEnd = 0.83

/**
 * Shows a shadow at the lower edge of a scrollable area while more content follows below. The element `.edge` draws the
 * shadow. When the user has scrolled to the end, this element is completely visible, and its shadow is hidden
 * (style/scrollableAreas.css).
 */
export function showScrollShadows(): void {
  const visibilityObserver = new IntersectionObserver(entries => entries.forEach(({ target, isIntersecting, intersectionRatio }) =>
    void target.classList.toggle('shaded', isIntersecting && intersectionRatio < minVisiblePartAtEnd)), { threshold: [0, minVisiblePartAtEnd] })
  // Each new `.edge` element starts an empty CSS animation with this name, so its event reports new scrollable areas.
  addEventListener('animationstart', ({ animationName, target }) => {
    if (animationName === 'edge')
      visibilityObserver.observe(target as Element)
  })
}
