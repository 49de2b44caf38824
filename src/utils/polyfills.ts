/**
 * Polyfills for the oldest supported browsers (`browserslist` in package.json). Only functions that this application or
 * its libraries need are added. All other functions that these browsers don't have are forbidden: JavaScript functions
 * by `lib` in tsconfig.json, browser functions by the linter.
 */
function addIfMissing(target: object, name: string, value: unknown) {
  if (!(name in target))
    Object.defineProperty(target, name, { value, configurable: true, writable: true })
}

addIfMissing(Object, 'hasOwn', (object: object, name: PropertyKey) => Object.prototype.hasOwnProperty.call(object, name))

for (const { prototype } of [Array, String]) {
  addIfMissing(prototype, 'at', function (this: ArrayLike<unknown>, index: number) {
    return this[index < 0 ? this.length + index : index]
  })
}

/**
 * For browsers without the CSS units `cqw` and `cqh` (1 % of the container's width and height): sets the variables
 * `--cqw` and `--cqh`. The build writes these variables into the styles (scripts/postcss-engines.ts).
 */
if (!CSS.supports('width: 1cqw')) {
  const sizeObserver = new ResizeObserver(containers => containers.forEach(({ target, contentRect: { width, height } }) => {
    const { style } = target as HTMLElement
    style.setProperty('--cqw', `${width / 100}px`)
    style.setProperty('--cqh', `${height / 100}px`)
  }))
  // The build gives each container an empty CSS animation with this name, so its event reports new containers.
  addEventListener('animationstart', ({ animationName, target }) => {
    if (animationName === 'container')
      sizeObserver.observe(target as Element)
  })
}
