/**
 * Shades the lower edge of what can be scrolled, while more follows below. The `.edge` there is whole in sight only at
 * the end (style/scrolls.css).
 */
export function followEdges() {
  const sight = new IntersectionObserver(marks => marks.forEach(({ target, isIntersecting, intersectionRatio }) =>
    void target.classList.toggle('shaded', isIntersecting && intersectionRatio < 0.8)), { threshold: [0, 0.8] })
  addEventListener('animationstart', ({ animationName, target }) => {
    if (animationName === 'edge')
      sight.observe(target as Element)
  })
}
