/** What landscapes are made of. Everything that stands has its foot at 0, 0 and is some 100 units high. */
import type { Point } from './shape'
import { seeded } from '../../../src/utils/random'
import { darker, mix, palette } from './colour'
import { at, blend, box, curve, ellipse, flat, mirrored, n, solid, stroke } from './shape'

/** Things in scattered places, the same ones every time. */
export function scatter<T>(seed: number, count: number, place: (chance: () => number, index: number) => T) {
  // Each call starts a new sequence from the seed, so one scattered group doesn't influence
  // another. Within a group all items share the sequence: if `place` asks for one more number, all
  // later items move.
  const chance = seeded(seed)
  return Array.from({ length: count }, (_, i) => place(chance, i))
}

/** Land below a soft line of points, lit at its crest. */
export function land(points: readonly Point[], bottom: number, colour: string, foot = darker(colour, 0.06)) {
  // The same curve is the upper edge of the area and the light line on its crest, so the two can't
  // drift apart. The points must run from left to right, and there must be at least one.
  const line = curve(points)
  const [first, last] = [points[0]!, points.at(-1)!]
  // From the last point the outline goes straight down to `bottom`, back to below the first point,
  // and closes there.
  const body = `${line}L${n(last[0])} ${n(bottom)}L${n(first[0])} ${n(bottom)}Z`
  return `${blend(body, [colour, foot])}${stroke(line, mix(colour, '#FFFFFF', 0.5), 5, 0.6)}`
}

export function cloud(x: number, y: number, scale: number, colour: string = palette.white, opacity = 0.95) {
  // These shapes must not depend on the arguments. All clouds use the same two clip ids, and a
  // picture with several clouds is only right as long as the ids stand for the same shapes
  // everywhere.
  const puffs = ellipse(0, 0, 70, 34) + ellipse(-44, 6, 46, 26) + ellipse(50, 8, 50, 24) + ellipse(-14, -22, 36) + ellipse(28, -14, 30)
  // Cuts the cloud off at y 24, with rounded corners. The puffs reach down to 34, so the cloud
  // gets a flat base.
  const clip = '<clipPath id="cloud"><path d="M-200 -200H200V14Q200 24 190 24H-190Q-200 24 -200 14Z"/></clipPath>'
  // The puffs are drawn faintly first, and then in full colour, moved up and to the left but
  // clipped to their first place. What the second layer leaves free at the lower right looks like
  // shade.
  const parts = `${flat(puffs, colour, 0.6)}<clipPath id="puffs"><path d="${puffs}"/></clipPath><g clip-path="url(#puffs)">${at(-4, -11, 1, flat(puffs, colour))}</g>`
  // The opacity belongs to the whole group, so overlapping layers don't show through each other.
  return `<g opacity="${opacity}">${at(x, y, scale, `${clip}<g clip-path="url(#cloud)">${parts}</g>`)}</g>`
}

export function roundTree(colour: string, trunk = '#A8714A') {
  // The crown ends at about -33 and the trunk at -42, so the crown, which is drawn later, hides
  // the top of the trunk.
  const crown = ellipse(0, -72, 27, 25) + ellipse(-21, -56, 20, 18) + ellipse(21, -55, 21, 19) + ellipse(0, -50, 24, 17)
  return `${solid('M-5 0Q-3 -20 -4 -42H4Q3 -20 6 0Q0 3 -5 0Z', trunk, { line: 1, shade: 3, light: 0 })}${
    solid(crown, colour, { line: 1.2, shade: 7, light: 3 })}${
    stroke('M-12 -66q5 6 11 1M8 -74q5 5 10 0M-2 -50q5 5 10 0', darker(colour, 0.12), 1.6, 0.7)}`
}

export function pine(colour: string, snow = false) {
  // One layer of branches: `y` is its lower edge, `half` its half width and `high` its height. The
  // right side is written first, then the same with negative x back to the tip.
  const tier = (y: number, half: number, high: number) =>
    `M0 ${y - high}Q${half * 0.35} ${y - high * 0.45} ${half} ${y - 3}Q${half * 0.85} ${y + 3} ${half * 0.5} ${y - 1}Q${half * 0.2} ${y + 5} 0 ${y}Q${-half * 0.2} ${y + 5} ${-half * 0.5} ${y - 1}Q${-half * 0.85} ${y + 3} ${-half} ${y - 3}Q${-half * 0.35} ${y - high * 0.45} 0 ${y - high}Z`
  // Snow for a layer with the same measures. It starts 1 above the tip to cover the outline there,
  // and its lower edge is uneven on purpose: it reaches 0.74 of the half width on the right and
  // 0.86 on the left.
  const cap = (y: number, half: number, high: number) =>
    flat(`M0 ${y - high - 1}Q${half * 0.35} ${y - high * 0.5} ${half * 0.74} ${y - high * 0.2}Q${half * 0.5} ${y - high * 0.1} ${half * 0.34} ${y - high * 0.3}Q${half * 0.16} ${y - high * 0.05} 0 ${y - high * 0.3}Q${-half * 0.2} ${y - high * 0.02} ${-half * 0.4} ${y - high * 0.28}Q${-half * 0.62} ${y - high * 0.02} ${-half * 0.86} ${y - high * 0.14}Q${-half * 0.35} ${y - high * 0.45} 0 ${y - high - 1}Z`, '#FBFDFF')
  // From bottom to top, so that each layer covers the tip of the one below: the first reaches from
  // -8 up to -50, and the second starts at -32.
  const tiers = [[-8, 29, 42], [-32, 23, 38], [-55, 17, 38]] as const
  // The snow is drawn together with its layer, so the next layer also covers the snow below it.
  return `${solid('M-4 0V-14H4V0Z', '#94654A', { line: 1, shade: 2, light: 0 })}${
    tiers.map(([y, half, high]) => solid(tier(y, half, high), colour, { line: 1, shade: 6, light: 2 }) + (snow ? cap(y, half, high) : '')).join('')}`
}

/** A tree in blossom or in autumn colours. `near` ones show more and smaller leaves. */
export function leafTree(colours: readonly string[], seed: number, { trunk = '#9A6A50', near = false } = {}) {
  const line = near ? 0.5 : 1
  const branches = 'M-7 0Q-3 -14 -4 -30L-22 -52L-18 -54L-2 -38L-1 -66H3L3 -40L20 -56L23 -53L5 -28Q4 -12 8 0Q0 4 -7 0Z'
  // Each entry is x, y and radius. The ovals at the back form the outline of the crown and are
  // also the places where leaves may lie; those at the front only add depth.
  const back = [[0, -78, 21], [-20, -71, 17], [20, -72, 17], [-30, -56, 14], [31, -57, 14], [-14, -54, 13], [15, -55, 14], [-37, -47, 8], [38, -48, 8], [0, -62, 18]] as const
  const front = [[-24, -54, 13], [22, -53, 14], [12, -70, 15], [-12, -72, 16], [-2, -54, 12]] as const
  // The first colour is that of the crown, and the others are for single leaves. There must be at
  // least two colours, otherwise a leaf has none.
  const main = colours[0]!
  // A leaf takes five numbers from the sequence whether `near` is set or not. With the same seed,
  // the first 40 leaves of a near tree therefore have the places and colours of those of a distant
  // one.
  const leaves = scatter(seed, near ? 230 : 40, (chance) => {
    const [x, y, r] = back[Math.floor(chance() * back.length)]!
    // The square root spreads the leaves evenly over the oval; without it they would crowd in its
    // middle. For a radius of 20, the number 0.25 gives a distance of 9.4 instead of 4.7.
    const [turn, far, size] = [chance() * 6.28, Math.sqrt(chance()) * r * 0.94, near ? 0.7 + chance() * 0.8 : 1.6 + chance() * 1.6]
    // Skips the first colour: with three colours, the number 0.7 gives 1 + floor(1.4), which is
    // the last one.
    return flat(ellipse(x + far * Math.cos(turn), y + far * Math.sin(turn), size, size * 0.85), colours[1 + Math.floor(chance() * (colours.length - 1))]!, 0.9)
  }).join('')
  // Branches, back, front and leaves, in this order: the crown hides the ends of the branches, and
  // no leaf is covered.
  return `${solid(branches, trunk, { line, shade: 3, light: 0 })}${
    solid(back.map(([x, y, r]) => ellipse(x, y, r, r * 0.92)).join(''), darker(main, 0.05), { line, shade: 5, light: 0 })}${
    front.map(([x, y, r]) => solid(ellipse(x, y, r, r * 0.9), main, { line: 0, shade: 3, light: 1 })).join('')}${leaves}`
}

export function bush(colour: string) {
  // The side ovals reach 4 below the foot, so the bush seems to grow out of the ground.
  return solid(ellipse(0, -16, 24, 18) + ellipse(-22, -9, 17, 13) + ellipse(22, -10, 19, 14), colour, { line: 1.2, shade: 5, light: 2 })
}

export function grass(colour: string) {
  return flat('M-14 1Q-13 -10 -19 -17Q-8 -12 -7 -4Q-6 -18 -2 -27Q3 -16 2 -4Q6 -15 14 -20Q10 -10 11 1Z', colour)
}

export function flower(colour: string, heart = '#FFD84A') {
  // 1.257 radians are a fifth of a circle. Petal 0 is straight above the centre, at 0, -35, and
  // petal 1 at about 6.7, -30.2.
  const petals = Array.from({ length: 5 }, (_, i) => ellipse(7 * Math.sin(i * 1.257), -28 - 7 * Math.cos(i * 1.257), 5.2)).join('')
  return `${stroke('M0 0Q-2 -12 0 -26', '#5DA83A', 2.4)}${flat('M0 -8Q8 -16 13 -13Q9 -5 0 -6Z', '#6DBB45')}${solid(petals, colour, { line: 0.8, shade: 2.4, light: 0 })}${flat(ellipse(0, -28, 4.2), heart)}`
}

export function tulip(colour: string) {
  return `${stroke('M0 0V-24', '#5DA83A', 2.4)}${flat('M0 -2Q-10 -10 -9 -20Q-1 -12 0 -2Q2 -11 9 -17Q9 -7 0 -2Z', '#6DBB45')}${
    solid('M-8 -38L-4 -33L0 -40L4 -33L8 -38Q10 -22 0 -22Q-10 -22 -8 -38Z', colour, { line: 0.8, shade: 3, light: 1 })}`
}

export function butterfly(colour: string) {
  // Only the right wing is drawn. The body comes after both wings and hides the seam between them.
  const wing = solid('M0 0Q6 -16 16 -13Q21 -4 8 1Q16 4 12 11Q5 14 0 2Z', colour, { line: 0.8, shade: 2.5, light: 0 })
  return `${wing}${mirrored(wing)}${stroke('M0 -4V7M0 -4q1 -6 4 -8M0 -4q-1 -6 -4 -8', '#7A4A3A', 1.8)}`
}

export function bird(colour = '#8A93B8') {
  return stroke('M-14 -4Q-7 -11 0 0Q7 -11 14 -4', colour, 3)
}

/**
 * With `snow` the roof is white, but `roof` still gives the colours of chimney and door. `lit`
 * only changes the window panes.
 */
export interface House { wall: string, roof: string, snow?: boolean, lit?: boolean }

export function house({ wall, roof, snow, lit }: House) {
  const pane = lit ? '#FFD86B' : '#BFE6F5'
  const frame = darker(wall, 0.18)
  // `x` is the middle of the window. The pane is 2 smaller than the frame on each side.
  const window = (x: number) => `${flat(box(x - 8, -35, 16, 16, 3), frame)}${flat(box(x - 6, -33, 12, 12, 2), pane)}${stroke(`M${x} -33v12M${x - 6} -27h12`, frame, 1.4)}`
  // The chimney comes first, because walls and roof must hide its lower end. The roof comes last
  // and covers the upper edge of the walls.
  return `${solid('M18 -62V-84H29V-54Z', darker(roof, 0.1), { line: 1, shade: 3, light: 0 })}${snow ? flat(box(16, -88, 15, 6, 3), '#FFFFFF') : ''}${
    solid('M-36 0V-44L0 -74L36 -44V0Z', wall, { line: 1, shade: 6, light: 2 })}${
    window(-20)}${window(20)}${solid('M-8 0V-20Q-8 -29 0 -29Q8 -29 8 0Z', darker(roof, 0.12), { line: 1, shade: 3, light: 0 })}${flat(ellipse(4.5, -12, 1.4), '#FFE39A')}${
    solid('M-46 -38L-3 -79Q0 -81 3 -79L46 -38Q42 -33 38 -36L0 -67L-38 -36Q-42 -33 -46 -38Z', snow ? '#FFFFFF' : roof, { line: 1, shade: 4, light: 1.5 })}`
}

export function balloon(colours: readonly [string, string]) {
  const shape = 'M0 -100C34 -100 40 -66 28 -46C20 -34 12 -28 10 -20H-10C-12 -28 -20 -34 -28 -46C-40 -66 -34 -100 0 -100Z'
  // The ropes come first, so that the envelope and the basket cover their ends. The first colour
  // fills the envelope, the second its stripes.
  return `${stroke('M-8 -20L-6 -8M8 -20L6 -8', '#A8714A', 1.4)}${solid(shape, colours[0], { line: 1.2, shade: 7, light: 3 })}${
    flat('M0 -98C12 -96 16 -60 5 -22H-5C-16 -60 -12 -96 0 -98Z', colours[1], 0.95)}${
    flat('M-19 -92C-38 -80 -30 -48 -15 -34C-24 -56 -24 -76 -19 -92ZM19 -92C38 -80 30 -48 15 -34C24 -56 24 -76 19 -92Z', colours[1], 0.8)}${
    solid(box(-8, -9, 16, 11, 3), '#C98F55', { line: 1, shade: 3, light: 0 })}`
}

/** Two dots and a smile, the face of everything that lives here. */
export function face(x: number, y: number, size: number, colour: string = palette.ink, cheeks: string = '#FF9C8F') {
  // The origin is the middle between the eyes, not the middle of the face.
  return at(x, y, size, `${flat(ellipse(-10, 0, 2.6, 3.1) + ellipse(10, 0, 2.6, 3.1), colour)}${stroke('M-5 6Q0 11 5 6', colour, 2.2)}${flat(ellipse(-16, 6, 4, 2.8) + ellipse(16, 6, 4, 2.8), cheeks, 0.7)}`)
}

export function snowman() {
  // The arms are drawn before the body, which hides their inner ends. The scarf comes after both
  // balls and covers the place where they meet; the brim comes after the hat.
  return `${flat(ellipse(2, 0, 34, 6), '#9DBBE0', 0.45)}${stroke('M20 -44L42 -60M36 -56l2 -9M36 -56l9 2M-20 -44L-40 -54', '#94654A', 3)}${
    solid(ellipse(0, -24, 27, 25), '#FFFFFF', { line: 1, shade: 7, light: 0 })}${
    solid(ellipse(0, -62, 20), '#FFFFFF', { line: 1, shade: 6, light: 0 })}${
    flat(ellipse(-7, -69, 2, 2.3) + ellipse(7, -69, 2, 2.3), palette.ink)}${stroke('M-6 -56Q0 -51 6 -56', palette.ink, 1.7)}${
    flat(ellipse(-12, -61, 3, 2.1) + ellipse(13, -61, 3, 2.1), '#FF9C8F', 0.7)}${flat('M-1 -66L15 -61L-1 -59Z', palette.orange)}${flat(ellipse(0, -32, 2.2) + ellipse(0, -22, 2.2), '#7B89B5')}${
    solid('M-17 -50Q0 -38 17 -50L19 -44Q2 -32 -18 -43Z', palette.red, { line: 0.8, shade: 2, light: 0 })}${solid('M8 -43L17 -24L9 -21L3 -41Z', palette.red, { line: 0.8, shade: 2, light: 0 })}${
    solid('M-17 -76Q-16 -98 0 -98Q16 -98 17 -76Q0 -82 -17 -76Z', '#4A9DF0', { line: 0.8, shade: 4, light: 2 })}${solid(ellipse(0, -100, 6), '#FFFFFF', { line: 0.8, shade: 2, light: 0 })}${solid('M-19 -74Q0 -86 19 -74L19 -80Q0 -91 -19 -80Z', '#FFFFFF', { line: 0.8, shade: 2, light: 0 })}`
}

export function rabbit(colour = '#FFFFFF') {
  // The ears end at -51, below the top of the head at -55.5. They must be drawn before the head,
  // which hides their lower ends.
  const ear = (x: number, turn: number) => at(x, -52, 1, `${solid(ellipse(0, -14, 5, 15), colour, { line: 1, shade: 2, light: 0 })}${flat(ellipse(0, -13, 2.2, 10), '#FFB9C0')}`, turn)
  return `${flat(ellipse(0, 0, 24, 4), '#4A6080', 0.16)}${solid(ellipse(20, -10, 6), colour, { line: 1, shade: 2, light: 0 })}${solid(ellipse(0, -15, 19, 16), colour, { line: 1, shade: 5, light: 0 })}${
    ear(-6, -12)}${ear(7, 14)}${solid(ellipse(0, -40, 18, 15.5), colour, { line: 1, shade: 4, light: 0 })}${face(0, -42, 0.75)}${solid(ellipse(-8, -3, 6, 4) + ellipse(8, -3, 6, 4), colour, { line: 0.8, shade: 1.5, light: 0 })}`
}

/** A path or a stream that leads into the picture: wide in front, narrow far away. */
export function way(points: readonly (readonly [x: number, y: number, width: number])[], colour: string) {
  const left = points.map(([x, y, width]) => [x - width / 2, y] as const)
  // Reversed, so that the outline runs along the left edge and comes back along the right one. A
  // point 100, 50 with width 20 gives x 90 on the left and 110 on the right.
  const right = points.map(([x, y, width]) => [x + width / 2, y] as const).reverse()
  const edge = curve(left)
  // `slice(1)` removes the M of the second curve; otherwise it would start a separate shape
  // instead of continuing the outline. The line along the right edge uses a copy, because
  // `reverse` changes an array in place.
  return `${flat(`${edge}L${curve(right).slice(1)}Z`, colour)}${stroke(curve([...right].reverse()), darker(colour, 0.07), 4, 0.8)}`
}

export function sun(x: number, y: number, radius: number, colour = '#FFF9D6') {
  // The two added digits are the opacity, about 80 %, 33 % and 0 %, so `colour` must have the form
  // #RRGGBB. The glow reaches 4.5 times as far as the disc: 90 for a radius of 20.
  return `${blend(ellipse(x, y, radius * 4.5), [`${colour}CC`, `${colour}55`, `${colour}00`], true)}${flat(ellipse(x, y, radius), mix(colour, '#FFFFFF', 0.55))}`
}

export function palm() {
  // A leaf is drawn pointing to the right, with a jagged lower edge, and then turned around its
  // root at the top of the trunk. All lengths are shares of `long`, so the jags grow with the
  // leaf.
  const leaf = (turn: number, long: number, colour: string) => at(2, -84, 1, solid(`M0 0Q${long * 0.45} -17 ${long} 5L${long * 0.86} 3L${long * 0.8} 10L${long * 0.68} 3L${long * 0.6} 10L${long * 0.48} 2L${long * 0.4} 9L${long * 0.28} 1L${long * 0.18} 6Z`, colour, { line: 0.7, shade: 2.5, light: 1 }), turn)
  // The darker leaves come first and lie behind the lighter ones. The nuts come last and cover the
  // place where the leaves meet.
  return `${solid('M-8 0Q-4 -46 0 -84H5Q6 -44 7 0Q0 4 -8 0Z', '#B98455', { line: 0.7, shade: 3, light: 1 })}${
    stroke('M-6 -14Q0 -10 6 -13M-5 -30Q0 -26 6 -29M-3 -46Q1 -43 6 -46M-1 -62Q2 -59 5 -62', '#94654A', 1.2)}${
    leaf(-165, 44, '#3FA968')}${leaf(-15, 46, '#3FA968')}${leaf(158, 44, '#4DBB6B')}${leaf(22, 48, '#4DBB6B')}${leaf(-125, 38, '#5CC96F')}${leaf(-58, 40, '#5CC96F')}${
    solid(ellipse(-3, -80, 4.5) + ellipse(6, -79, 4.5), '#8A5A40', { line: 0.7, shade: 2, light: 1 })}`
}
