/**
 * PostCSS plugin that adds fallbacks for the oldest supported browsers (`browserslist` in package.json). The fallbacks
 * are inside `@supports not`, so newer browsers ignore them:
 *
 *   100cqw                     100 times `--cqw`, a variable that `utils/polyfills.ts` sets on each size container. So
 *                              a size container can't use `cqw` for its own size
 *   100dvh                     `100vh`
 *   color-mix(…)               the colour with the larger share
 *   translate, rotate, scale   a single `transform`
 *
 * Media queries need no fallback. They are rewritten in a syntax that all browsers support.
 */
import type { ChildNode, Declaration, Plugin, Root, Rule } from 'postcss'
import { AtRule, list } from 'postcss'

type NewDeclaration = Pick<Declaration, 'prop' | 'value'>

/** Matches a size that is relative to a container, such as "50cqw". */
const containerSize = /(?<![\w.#-])(-?(?:\d*\.)?\d+)cq([wh])\b/g
/** Matches a mix of two colours, such as "color-mix(in srgb, var(--text) 14%, #fff)". */
const colorMix = /color-mix\(in srgb, (var\([\w-]+\)|\w+) (\d+)%, (var\([\w-]+\)|[\w#]+)\)/g

/**
 * Rewrites two parts of a media query that the build would later change into a syntax that old browsers ignore:
 *
 *     (width < 600px)           becomes (max-width: 599.98px). The build would write `not`, which old browsers don't
 *                               support next to `and`.
 *     (aspect-ratio: 2 / 1)     becomes (aspect-ratio: 4 / 2). The build would write only `2`.
 */
function simplifyMediaQuery(query: string) {
  return query
    .replace(/\((width|height) < (\d+)px\)/g, (_, side, size) => `(max-${side}: ${size - 0.02}px)`)
    .replace(/(\d+) \/ 1\)/g, (_, width) => `${width * 2} / 2)`)
}

const isKeyframe = ({ parent }: Rule) => parent instanceof AtRule && parent.name === 'keyframes'
const getDeclarations = (rule: Rule) => rule.nodes.filter(node => node.type === 'decl')

/** Returns new declarations for those values of the rule that `convert` changes. */
function convertValues(rule: Rule, convert: (value: string) => string): NewDeclaration[] {
  return getDeclarations(rule).filter(({ value }) => convert(value) !== value).map(({ prop, value }) => ({ prop, value: convert(value) }))
}

/**
 * Replaces `50cqw` by 50 times the variable `--cqw`. To set this variable, `utils/polyfills.ts` must know all size
 * containers. So each container gets an animation that changes nothing: its start causes an event.
 */
function replaceContainerSizes(rule: Rule): NewDeclaration[] {
  const isContainer = getDeclarations(rule).some(({ prop }) => prop === 'container-type')
  return [
    ...isContainer ? [{ prop: 'animation', value: 'container 1ms' }] : [],
    ...convertValues(rule, value => value.replace(containerSize, (_, n, side) => `calc(${n} * var(--cq${side}, 1v${side}))`)),
  ]
}

const replaceDynamicHeights = (rule: Rule) => convertValues(rule, value => value.replaceAll('dvh', 'vh'))

const replaceMixedColours = (rule: Rule) => convertValues(rule, value => value.replace(colorMix, (_, first, share, second) => share < 50 ? second : first))

function combineTransforms(rule: Rule): NewDeclaration[] {
  // Browsers apply these properties in this order, whatever their order in the rule.
  const transforms = ['translate', 'rotate', 'scale'].flatMap(name => getDeclarations(rule).filter(({ prop }) => prop === name))
  if (!transforms.length)
    return []
  const functions = transforms.map(({ prop, value }) => value === 'none' ? value : `${prop}(${list.space(value).join(', ')})`)
  return [{ prop: 'transform', value: functions.join(' ') }]
}

/** Returns the declarations that a rule needs in browsers without a feature. Empty if the rule doesn't use it. */
type CreateFallback = (rule: Rule) => NewDeclaration[]

/** The features that need a fallback. Each key is a declaration with which `@supports` detects the feature. */
const fallbacksByFeature: Record<string, CreateFallback> = {
  'width: 1cqw': replaceContainerSizes,
  'height: 1dvh': replaceDynamicHeights,
  'color: color-mix(in srgb, red, red)': replaceMixedColours,
  'translate: none': combineTransforms,
}

/** Inserts `fallback` after `original`, for browsers that don't support the feature. */
function insertFallback(feature: string, original: ChildNode, fallback: ChildNode) {
  original.after(new AtRule({ name: 'supports', params: `not (${feature})`, source: original.source, nodes: [fallback] }))
}

function addRuleFallbacks(root: Root, feature: string, createFallback: CreateFallback) {
  const rules: Rule[] = []
  root.walkRules(rule => void rules.push(rule))
  for (const rule of rules) {
    const declarations = isKeyframe(rule) ? [] : createFallback(rule)
    if (declarations.length)
      insertFallback(feature, rule, rule.clone({ nodes: [] }).append(...declarations))
  }
}

/** A single keyframe can't be overridden inside `@supports`, so the whole `@keyframes` rule is repeated. */
function addAnimationFallbacks(root: Root) {
  const animations: AtRule[] = []
  root.walkAtRules('keyframes', animation => void animations.push(animation))
  for (const animation of animations) {
    const fallback = animation.clone()
    fallback.walkRules(keyframe => void keyframe.append(...combineTransforms(keyframe)))
    if (`${fallback}` !== `${animation}`)
      insertFallback('translate: none', animation, fallback)
  }
}

export const oldBrowserPlugin: Plugin = {
  postcssPlugin: 'older-engines',
  Once(root) {
    root.walkAtRules('media', media => void (media.params = simplifyMediaQuery(media.params)))

    // One feature after the other, so that a fallback for one feature also gets fallbacks for the next features. So
    // `min(50cqw, 9dvh)` even works in a browser that supports neither `cqw` nor `dvh`.
    for (const [feature, createFallback] of Object.entries(fallbacksByFeature))
      addRuleFallbacks(root, feature, createFallback)
    addAnimationFallbacks(root)

    // The build resolves the path of a picture relative to the source file of its declaration.
    root.walkDecls(declaration => void (declaration.source ??= declaration.parent?.source))
  },
}
