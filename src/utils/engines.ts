/**
 * What the libraries and this program call, and the oldest engines (`browserslist` in package.json) may not have. All
 * else that they lack is refused: functions of the language by `lib` in tsconfig.json, the browser's own by the linter.
 */
function add(to: object, name: string, value: unknown) {
  if (!(name in to))
    Object.defineProperty(to, name, { value, configurable: true, writable: true })
}

add(Object, 'hasOwn', (object: object, name: PropertyKey) => Object.prototype.hasOwnProperty.call(object, name))

for (const { prototype } of [Array, String]) {
  add(prototype, 'at', function (this: ArrayLike<unknown>, at: number) {
    return this[at < 0 ? this.length + at : at]
  })
}

/** Styles have the size of a container by these names where the engine has no units for it: see scripts/postcss-engines.ts. */
if (!CSS.supports('width: 1cqw')) {
  const sizes = new ResizeObserver(containers => containers.forEach(({ target, contentRect: { width, height } }) => {
    const { style } = target as HTMLElement
    style.setProperty('--cqw', `${width / 100}px`)
    style.setProperty('--cqh', `${height / 100}px`)
  }))
  addEventListener('animationstart', ({ animationName, target }) => {
    if (animationName === 'container')
      sizes.observe(target as Element)
  })
}
