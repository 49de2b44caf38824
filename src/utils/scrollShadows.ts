/**
 * Shows a shadow at the lower edge of a scrollable area while more content follows below. The element `.edge` draws the
 * shadow. When the user has scrolled to the end, this element is completely visible, and its shadow is hidden
 * (style/scrollableAreas.css).
 */
export function showScrollShadows(): void {
  const visibilityObserver = new IntersectionObserver(entries => entries.forEach(({ target, isIntersecting, intersectionRatio }) =>
    void target.classList.toggle('shaded', isIntersecting && intersectionRatio < 0.8)), { threshold: [0, 0.8] })
  // Each new `.edge` element starts an empty CSS animation with this name, so its event reports new scrollable areas.
  addEventListener('animationstart', ({ animationName, target }) => {
    if (animationName === 'edge')
      visibilityObserver.observe(target as Element)
  })
}
