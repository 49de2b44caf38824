/**
 * Says once more what the oldest engines (`browserslist` in package.json) don't understand in a style, in words that
 * they know. Those that understand the first pass over it:
 *
 *   100cqw                     a hundred of `--cqw`, which utils/engines.ts keeps for what has a `container-type`
 *   100dvh                     `100vh`
 *   color-mix(…)               the colour that has the larger share
 *   translate, rotate, scale   one `transform`
 *
 * What a screen must be like (`@media`) is said in their words at once.
 */
import type { ChildNode, Declaration, Plugin, Rule } from 'postcss'
import { AtRule, list } from 'postcss'

type Words = Pick<Declaration, 'prop' | 'value'>

const size = /(?<![\w.#-])(-?(?:\d*\.)?\d+)cq([wh])\b/g
const mixture = /color-mix\(in srgb, (var\([\w-]+\)|\w+) (\d+)%, (var\([\w-]+\)|[\w#]+)\)/g

/** The build makes a `not` of a `<`, which they don't read beside an `and`, and a `2` of `2 / 1`, for which they drop the whole query. */
function plainly(query: string) {
  return query
    .replace(/\((width|height) < (\d+)px\)/g, (_, side, size) => `(max-${side}: ${size - 0.02}px)`)
    .replace(/(\d+) \/ 1\)/g, (_, width) => `${width * 2} / 2)`)
}

const isStep = ({ parent }: Rule) => parent instanceof AtRule && parent.name === 'keyframes'
const declarations = (rule: Rule) => rule.nodes.filter(node => node.type === 'decl')

/** Each declaration that the change touches. */
function changed(rule: Rule, change: (value: string) => string): Words[] {
  return declarations(rule).filter(({ value }) => change(value) !== value).map(({ prop, value }) => ({ prop, value: change(value) }))
}

function inOwnSizes(rule: Rule): Words[] {
  const isContainer = declarations(rule).some(({ prop }) => prop === 'container-type')
  return [
    ...isContainer ? [{ prop: 'animation', value: 'container 1ms' }] : [],
    ...changed(rule, value => value.replace(size, (_, n, side) => `calc(${n} * var(--cq${side}, 1v${side}))`)),
  ]
}

const inWholeWindows = (rule: Rule) => changed(rule, value => value.replaceAll('dvh', 'vh'))

const inPlainColours = (rule: Rule) => changed(rule, value => value.replace(mixture, (_, first, share, second) => share < 50 ? second : first))

function inOneTransform(rule: Rule): Words[] {
  const moves = ['translate', 'rotate', 'scale'].flatMap(name => declarations(rule).filter(({ prop }) => prop === name))
  const value = moves.map(({ prop, value }) => value === 'none' ? value : `${prop}(${list.space(value).join(', ')})`).join(' ')
  return value ? [{ prop: 'transform', value }] : []
}

export const olderEngines: Plugin = {
  postcssPlugin: 'older-engines',
  Once(root) {
    root.walkAtRules('media', media => void (media.params = plainly(media.params)))

    const sayAgain = (known: string, first: ChildNode, again: ChildNode) =>
      void first.after(new AtRule({ name: 'supports', params: `not (${known})`, source: first.source, nodes: [again] }))

    for (const [known, translated] of Object.entries({ 'width: 1cqw': inOwnSizes, 'height: 1dvh': inWholeWindows, 'color: color-mix(in srgb, red, red)': inPlainColours, 'translate: none': inOneTransform })) {
      root.walkRules((rule) => {
        const words = translated(rule)
        if (words.length && !isStep(rule))
          sayAgain(known, rule, rule.clone({ nodes: [] }).append(...words))
      })
    }

    // A step of an animation can't be said alone.
    const animations: AtRule[] = []
    root.walkAtRules('keyframes', animation => void animations.push(animation))
    for (const animation of animations) {
      const again = animation.clone()
      again.walkRules(step => void step.append(...inOneTransform(step)))
      if (`${again}` !== `${animation}`)
        sayAgain('translate: none', animation, again)
    }

    // Pictures are looked for beside the file that a declaration comes from.
    root.walkDecls(declaration => void (declaration.source ??= declaration.parent?.source))
  },
}
