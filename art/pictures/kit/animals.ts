/** Heads of animals around 0, 0, some 160 wide. */
import { palette } from '@/config/palette'
import { dinosaur } from './creatures'
import { at, both, ellipse, flat, group, solid, stroke } from './shape'

/**
 * For the large parts of a head, such as skull, ears and horns. The heads share these values so
 * that their outlines look equally thick side by side.
 */
const firm = { line: 3.5, shade: 9, light: 4 }
/**
 * For details that lie on a head, such as a beak or a pig's nose, where the wide shade of `firm`
 * would cover too much of the shape. Single values are replaced by spreading it, as the dog's
 * tongue does with a thinner line.
 */
const small = { line: 3, shade: 4, light: 1.5 }
/**
 * `gap` is the distance of each eye from the middle, not the distance between the eyes: 27 puts
 * them at x -27 and 27. Both ellipses form one path. Cattle have their own eyes instead, because
 * one of them needs a white ring on the dark patch.
 */
const eyes = (y = -6, gap = 27, size = 7) => flat(ellipse(-gap, y, size, size * 1.2) + ellipse(gap, y, size, size * 1.2), palette.ink)
/**
 * At an opacity of 0.7 the colour of the head shows through, so one red suits all heads. `gap`
 * counts from the middle, as in `eyes`.
 */
const cheeks = (y = 22, gap = 48) => flat(ellipse(-gap, y, 11, 8) + ellipse(gap, y, 11, 8), '#FF9C8F', 0.7)
/**
 * `y` is the height of the corners. The curve sinks only half as far as its control point: with y
 * 24 and half 12 the control point is at 37.2 and the lowest point of the mouth at 30.6.
 */
const smile = (y = 24, half = 12) => stroke(`M${-half} ${y}Q0 ${y + half * 1.1} ${half} ${y}`, palette.ink, 5)

/** A nose with the mouth of a cat or a dog below it. */
function snout(y = 12) {
  // All heights depend on `y`, so nose and mouth move together. They reach from `y - 7` to about
  // `y + 19`, which is 5 to 31 by default, and the muzzle below them must be large enough for
  // that.
  return group(
    flat(`M-9 ${y - 5}Q0 ${y - 9} 9 ${y - 5}Q7 ${y + 6} 0 ${y + 7}Q-7 ${y + 6} -9 ${y - 5}Z`, palette.ink),
    stroke(`M0 ${y + 7}V${y + 13}M-15 ${y + 14}Q-7 ${y + 24} 0 ${y + 13}Q7 ${y + 24} 15 ${y + 14}`, palette.ink, 4.5),
  )
}

/**
 * With the default values the head reaches from -56 to 72 in height and from -74 to 74 in width.
 * The rabbit passes a lower centre and a smaller height, which leaves room for its long ears.
 */
const skull = (colour: string, rx = 74, ry = 64, y = 8) => solid(ellipse(0, y, rx, ry), colour, firm)

/**
 * The parts of a head are listed from back to front: what comes before `skull` is partly hidden by
 * it, like the cat's ears, and what comes after lies on it, like the dog's. Parts in pairs are
 * written once, for the right side, and passed to `both`. The sheep's wool is a ring of nine
 * circles, 0.698 radians (40 degrees) apart, around a larger one that fills the middle; circle 1
 * is at about 35, -34. The heads are finished strings, made once when the module loads.
 */
export const animals = {
  cat: group(
    both(group(solid('M22 -40Q40 -74 62 -84Q74 -58 68 -14Z', '#FFA94D', firm), flat('M40 -48Q50 -64 58 -68Q62 -50 59 -30Z', '#FFC7C0'))),
    skull('#FFA94D'),
    stroke('M0 -54V-34M-18 -50L-14 -34M18 -50L14 -34', '#D9762A', 7),
    flat(ellipse(0, 28, 33, 23), '#FFF3DC'),
    eyes(),
    snout(),
    both(stroke('M44 20L80 12M44 30L80 34', '#B96A2A', 3.5)),
  ),
  dog: group(
    skull('#F5CF9C'),
    both(solid('M40 -48Q70 -62 84 -22Q92 20 72 40Q54 42 54 8Q52 -20 40 -48Z', '#A8714A', firm)),
    flat(ellipse(27, -8, 20, 23), '#C98F5E', 0.7),
    flat(ellipse(0, 30, 35, 27), '#FFF6E6'),
    solid('M-9 40H9Q12 62 0 63Q-12 62 -9 40Z', '#FF7F8A', { ...small, line: 2 }),
    eyes(),
    snout(14),
  ),
  chicken: group(
    solid('M-30 -50Q-34 -80 -14 -72Q-6 -94 6 -74Q26 -88 26 -50Z', '#FF5147', firm),
    skull('#FFFFFF', 66, 64),
    solid('M-12 30Q-20 62 0 64Q20 62 12 30Z', '#FF5147', small),
    solid('M-25 18Q0 -6 25 18Q0 44 -25 18Z', '#FFB03C', small),
    stroke('M-20 18Q0 24 20 18', '#C9741F', 3.5),
    eyes(-10, 30),
    cheeks(12, 46),
  ),
  duck: group(
    stroke('M0 -54Q-4 -76 12 -82M4 -56Q12 -72 26 -70', '#E5A91F', 8),
    skull('#FFD84A', 68, 62),
    solid('M-42 24Q-34 6 0 8Q34 6 42 24Q36 46 0 46Q-36 46 -42 24Z', '#FF9A3C', firm),
    stroke('M-34 26Q0 36 34 26', '#C9641F', 4),
    flat(ellipse(-9, 17, 2.6) + ellipse(9, 17, 2.6), '#C9641F'),
    eyes(-14, 30),
  ),
  frog: group(
    solid(ellipse(-38, -44, 26) + ellipse(38, -44, 26) + ellipse(0, 10, 78, 56), '#74CF5C', firm),
    flat(ellipse(-38, -44, 17) + ellipse(38, -44, 17), '#FFFFFF'),
    eyes(-42, 37, 8.5),
    stroke('M-42 16Q0 48 42 16', palette.ink, 5.5),
    cheeks(10, 58),
  ),
  monkey: group(
    both(group(solid(ellipse(70, 4, 22), '#A8714A', firm), flat(ellipse(70, 5, 12), '#FFD9B8'))),
    skull('#A8714A', 68, 66),
    flat('M0 -26Q20 -46 40 -30Q56 -8 44 8Q58 50 0 62Q-58 50 -44 8Q-56 -8 -40 -30Q-20 -46 0 -26Z', '#FFD9B8'),
    eyes(-8, 22),
    flat(ellipse(-5, 12, 2.8) + ellipse(5, 12, 2.8), palette.ink),
    smile(26, 17),
    cheeks(20, 38),
  ),
  mouse: group(
    both(group(solid(ellipse(54, -42, 34), '#AEB8CC', firm), flat(ellipse(54, -40, 21), '#FFC2CB'))),
    skull('#C3CBDB', 64, 58, 14),
    eyes(4, 25),
    flat(ellipse(0, 24, 9, 7), '#FF8FA3'),
    smile(36, 11),
    both(stroke('M30 30L70 22M30 38L70 44', '#8791A8', 3.5)),
  ),
  pig: group(
    both(solid('M26 -42Q50 -76 70 -62Q78 -34 58 -14Z', '#FF9DB0', firm)),
    skull('#FFB8C6'),
    solid(ellipse(0, 20, 28, 20), '#FF9DB0', small),
    flat(ellipse(-10, 20, 5, 7.5) + ellipse(10, 20, 5, 7.5), '#C25A72'),
    eyes(-12, 32),
    smile(48, 10),
    cheeks(26, 54),
  ),
  rabbit: group(
    both(at(26, -48, 1, group(solid(ellipse(0, -14, 16, 40), '#FFFFFF', firm), flat(ellipse(0, -10, 7.5, 27), '#FFC2CB')), 10)),
    skull('#FFFFFF', 66, 56, 22),
    eyes(14, 26),
    flat('M-8 26H8L0 34Z', '#FF8FA3'),
    stroke('M0 34V40M-13 40Q-6 50 0 40Q6 50 13 40', palette.ink, 4.5),
    cheeks(38, 44),
  ),
  crocodile: group(
    solid(`${ellipse(-34, -42, 24)}${ellipse(34, -42, 24)}M-56 -42H56Q66 0 72 34Q66 70 0 72Q-66 70 -72 34Q-66 0 -56 -42Z`, '#4FB86A', firm),
    flat(ellipse(-34, -42, 15) + ellipse(34, -42, 15), '#FFFFFF'),
    eyes(-40, 33, 7.5),
    flat(ellipse(-14, 10, 4.5, 3.5) + ellipse(14, 10, 4.5, 3.5), '#26703C'),
    stroke('M-58 36Q0 56 58 36', '#26703C', 5.5),
    flat('M-46 40L-38 56L-29 44ZM-16 47L-8 61L1 48ZM18 47L28 58L34 43Z', '#FFFFFF'),
    cheeks(20, 52),
  ),
  snake: group(
    solid(ellipse(0, 56, 74, 24), '#B48BEF', firm),
    stroke('M-58 60Q0 78 58 60', '#F5E0A0', 8),
    solid(ellipse(4, 34, 54, 20), '#B48BEF', firm),
    solid('M-16 34Q-34 2 -30 -24L28 -24Q20 4 30 30Z', '#B48BEF', firm),
    stroke('M-8 4H14M-5 20H18', '#F5E0A0', 8),
    solid(ellipse(0, -44, 48, 36), '#B48BEF', firm),
    eyes(-52, 21),
    stroke('M0 -28V-14M0 -14L-7 -5M0 -14L7 -5', '#FF5147', 4.5),
    smile(-35, 13),
    cheeks(-38, 34),
  ),
  tortoise: group(
    both(solid(ellipse(58, 52, 17, 15), '#8AD05C', firm)),
    solid('M-80 44Q-76 -42 0 -46Q76 -42 80 44Q40 58 0 56Q-40 58 -80 44Z', '#B9824F', firm),
    stroke('M-30 -34L-44 4L-70 12M30 -34L44 4L70 12M-44 4H44', '#8A5A34', 6),
    solid(ellipse(0, 24, 45, 41), '#8AD05C', firm),
    eyes(16, 18),
    smile(32, 12),
    cheeks(32, 31),
  ),
  cattle: group(
    both(group(solid('M34 -44Q42 -74 64 -82Q68 -54 52 -34Z', '#F5DFB5', firm), solid('M54 -24Q88 -40 94 -18Q82 4 56 0Z', '#FFFFFF', firm))),
    skull('#FFFFFF', 60, 66),
    flat('M6 -56Q54 -54 59 0Q40 22 20 4Q8 -18 6 -56Z', '#6B5560'),
    solid(ellipse(0, 42, 46, 29), '#FFC2C0', small),
    flat(ellipse(-16, 36, 5, 6) + ellipse(16, 36, 5, 6), '#B9606A'),
    flat(ellipse(-25, -8, 7, 8.4), palette.ink),
    flat(ellipse(27, -8, 8, 9.4), '#FFFFFF'),
    flat(ellipse(27, -8, 6, 7.2), palette.ink),
    smile(50, 13),
  ),
  sheep: group(
    both(solid('M48 -14Q86 -26 88 -4Q78 20 48 10Z', '#E9C9A8', firm)),
    solid([0, 1, 2, 3, 4, 5, 6, 7, 8].map(i => ellipse(54 * Math.sin(i * 0.698), 4 - 50 * Math.cos(i * 0.698), 27)).join('') + ellipse(0, 4, 50), '#FFFBF0', firm),
    solid(ellipse(0, 16, 43, 45), '#F5D9BC', small),
    solid(ellipse(-22, -28, 19) + ellipse(0, -34, 20) + ellipse(22, -28, 19), '#FFFBF0', { ...small, shade: 5 }),
    eyes(6, 19, 6),
    snout(22),
  ),
  dinosaur: at(0, 84, 1.42, dinosaur()),
}
