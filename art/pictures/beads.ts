/** Beads, bead pictures, unit points and the frames of the canvas abacuses. */
import type { Drawing } from './kit/drawing'
import type { Geometry } from '@/utils/abacus/geometry'
import { palette } from '@/config/palette'
import { decimalRods, isUnitRod } from '@/utils/abacus/beads'
import { geometries } from '@/utils/abacus/geometry'
import { bead, frame } from './kit/abacus'
import { darker, lighter } from './kit/colour'
import { drawing } from './kit/drawing'
import { bold, cherry, grape, peach, pineapple, strawberry } from './kit/food'
import { at, box, clip, ellipse, flat, group, polygon, solid, star, stroke } from './kit/shape'

/**
 * The names are used as well as the values: the export below turns each name into part of a file
 * name. A colour added here also adds a canvas bead, but no bead tile, because the tiles list
 * their colours separately.
 */
const colours = { cyan: '#35C3DC', green: '#52C95A', purple: '#A97BEB', yellow: '#FFC93C', red: '#FF5A47' }

/**
 * The seams end at 7 and 93, exactly on the edge of a ball with centre 50 and radius 43. A
 * different radius needs different seams.
 */
const basketball = group(
  solid(ellipse(50, 50, 43), '#F58A3C', bold),
  stroke('M50 7V93M7 50H93M19 18Q42 50 19 82M81 18Q58 50 81 82', '#8A4520', 4.5),
)

/**
 * The angles of five equal steps around a circle, in radians: 1.2566 is a fifth of a full turn, or
 * 72 degrees. The football uses them for its seams, its outer patches and the corners of a patch.
 */
const fifths = [0, 1, 2, 3, 4].map(i => i * 1.2566)
/**
 * Angle 0 points up and angles grow clockwise, hence the sine for x and the negative cosine for y.
 * pentagon(50, 50, 16, 0) has its first corner at 50, 34.
 */
const pentagon = (x: number, y: number, r: number, turn: number) => polygon(fifths.map(angle => [x + r * Math.sin(turn + angle), y - r * Math.cos(turn + angle)] as const))

/**
 * The outer patches have their centres on the edge of the ball, so the clip is needed to cut off
 * their outer halves. Adding Math.PI turns one corner of a patch towards the middle: the top
 * patch, with centre 50, 7, points to 50, 22. The seams come first so that the patches cover their
 * ends. `at` takes degrees, while pentagon takes radians, which is why only the seams convert the
 * angle.
 */
const football = group(
  solid(ellipse(50, 50, 43), '#FFFFFF', { ...bold, light: 0 }),
  clip(ellipse(50, 50, 43), group(
    ...fifths.map(angle => at(50, 50, 1, stroke('M0 -15V-40', '#4A5578', 3.6), angle * 180 / Math.PI)),
    flat(pentagon(50, 50, 16, 0), '#4A5578'),
    ...fifths.map(angle => flat(pentagon(50 + 43 * Math.sin(angle), 50 - 43 * Math.cos(angle), 15, angle + Math.PI), '#4A5578')),
  )),
)

/**
 * The spikes on the back are drawn first, and the body then covers their lower edge. The white
 * glint has to follow the eye for the same reason.
 */
const dinosaur = group(
  solid('M30 40L24 28L36 32L36 18L46 28Z', '#FFB03C', { line: 3, shade: 3, light: 0 }),
  solid('M12 94Q2 74 20 66Q24 34 44 22Q60 8 80 16Q96 26 92 42Q88 54 70 52Q68 60 72 70Q76 86 70 94H56L54 86H42L40 94Z', '#63C95A', bold),
  flat('M60 56Q64 76 54 84H46Q54 70 52 54Z', '#DDF5B5'),
  flat(ellipse(70, 29, 5, 6), palette.ink),
  flat(ellipse(68, 27, 1.8), '#FFFFFF'),
  stroke('M72 42Q80 45 87 39', palette.ink, 3.6),
  flat(ellipse(63, 40, 5, 3.4), '#FF9C8F', 0.8),
)

/**
 * Puts parts drawn on a field of 100 by 100 into a picture. The export applies it to the balls and
 * the dinosaur as well as to the fruit.
 */
const fruit = (parts: string) => drawing(100, 100, parts, 1.4)

// The plain beads differ in form as well as in colour.
const beadStyles = {
  'basic_set_ic_bead': bead(50, 27, 94, 48, '#FF8A4C', { line: 3 }),
  'basic_set_ic_bead-2': group(
    solid(ellipse(50, 27, 46, 23), colours.cyan, { line: 3, shade: 8, light: 3 }),
    stroke('M14 30Q50 44 86 30', '#FFFFFF', 5, 0.85),
    flat(ellipse(34, 15, 9, 3.6), '#FFFFFF', 0.85),
  ),
  'basic_set_ic_bead-3': group(
    solid(box(4, 4, 92, 46, 18), '#62CB5E', { line: 3, shade: 8, light: 3 }),
    flat(box(28, 4, 11, 46) + box(61, 4, 11, 46), '#D9F5B0', 0.9),
  ),
  'basic_set_ic_bead-4': group(bead(50, 27, 94, 48, '#A97BEB', { line: 3 }), flat(star(50, 28, 15), '#FFE98A')),
}

// The bead on which the answer abacus is played, and its marks after the check.
const played = (colour: string, mark = '') => drawing(100, 46, group(bead(50, 23, 96, 42, colour, { line: 2 }), mark), 1.6)

/**
 * A white tick over a wider, darker one, which leaves a rim of 3 around it. Its coordinates belong
 * to the 100 by 46 field of a played bead.
 */
const right = stroke('M36 23L46 33L66 12', darker(palette.right, 0.2), 13) + stroke('M36 23L46 33L66 12', '#FFFFFF', 7)
/**
 * Both lines of the cross are in one path, so the whole dark rim lies below the whole white cross
 * and does not cut through it where the lines meet.
 */
const wrong = stroke('M38 11L62 35M62 11L38 35', darker(palette.wrong, 0.25), 13) + stroke('M38 11L62 35M62 11L38 35', '#FFFFFF', 7)
/**
 * The outline of a bead that should have been there. It fills the same 100 by 46 field as a played
 * bead, with its tips 3 from the sides, so it can take a bead's place without a shift.
 */
const missing = `<path d="M30 3H70C80 3 87 12 97 23C87 34 80 43 70 43H30C20 43 13 34 3 23C13 12 20 3 30 3Z" fill="${lighter(palette.right, 0.8)}" fill-opacity="0.75" stroke="#27B547" stroke-width="4.5" stroke-dasharray="9 6"/>`

function point(colour: string) {
  return drawing(100, 100, group(
    solid(ellipse(50, 50, 42), colour, { line: 6, shade: 13, light: 5 }),
    flat(ellipse(36, 34, 10, 7), '#FFFFFF', 0.8),
  ))
}

// The canvas abacuses place a bead at its own size: 30 high and close to the next rod's.
const skill = 'classroom/zhifayanshi_skill/zhifayanshi'

/**
 * The bead of 78 by 28.6 leaves 1 free at the sides and 0.7 above and below. Beads placed 30 apart
 * therefore nearly touch.
 */
const canvasBead = (colour: string) => drawing(80, 30, bead(40, 15, 78, 28.6, colour, { line: 0.9, shade: 4, light: 1.3 }), 2)

/**
 * Three beads on a piece of rod. Their centres are 31 apart, which is also their height, so they
 * touch: they reach from 8.5 to 101.5, and the rod sticks out by 4.5 at both ends.
 */
function beadTile(colour: string) {
  return drawing(160, 110, group(
    stroke('M80 4V106', '#B98455', 11),
    stroke('M80 4V106', '#E5C79B', 7),
    ...[24, 55, 86].map(y => bead(80, y, 112, 31, colour, { line: 1.6 })),
  ), 1.5)
}

/** What a frame takes from the abacus that stands on it. */
function under({ width, height, rods: count, firstRod, pitch }: Geometry) {
  // The x of each rod, from left to right. With a first rod at 50 and a pitch of 40, three rods
  // would stand at 50, 90 and 130.
  const rods = Array.from({ length: count }, (_, rod) => firstRod + pitch * rod)
  // The unit points are chosen by the rod's index and not by its x, but the list holds the x
  // values that frame needs. Top and bottom span the whole height; a caller that wants room above
  // the frame overrides them after the spread, as the demonstration abacus does.
  return { width, top: 0, bottom: height, rods, points: rods.filter((_, rod) => isUnitRod(rod, count, decimalRods)) }
}

/**
 * The size and the rods come from the geometry, but the field, the beam and the side are fixed
 * numbers. If the geometry changes, these do not follow by themselves. The beam lies inside the
 * field, here 47 thick.
 */
const elevenFrame = { ...under(geometries.elevenColumn), field: [97, 562], beam: [217, 264], side: 72 } as const
const nineFrame = { ...under(geometries.nineColumn), field: [117, 674], beam: [258, 315], side: 88 } as const
/**
 * The light and the dark set have the same keys, so spreading either into a frame changes its
 * colours and leaves its measures alone.
 */
const light = { wood: '#E39A52', ground: '#FFF9E8' }
const dark = { wood: '#6C7FC0', ground: '#E6ECFA' }

/**
 * Makes a set of pictures from a table: the key gives the path and the value gives the drawing.
 * For the key cyan, the canvas beads get a path that ends in _ic_bead_cyan.png.
 */
function named<T>(table: Record<string, T>, path: (name: string) => string, draw: (value: T) => Drawing) {
  return Object.fromEntries(Object.entries(table).map(([name, value]) => [path(name), draw(value)]))
}

/**
 * Everything is collected in one object, so if two entries had the same path, the later one would
 * win. The icon reuses the first plain bead: shifting it down by 23 moves its centre from 27 to
 * 50, the middle of the square picture.
 */
export const beads: Record<string, Drawing> = {
  ...named({
    ananas: pineapple,
    ananas_1: pineapple,
    strawberry,
    dinosaur,
    basketball,
    grape,
    peach,
    cherry,
    football,
  }, name => `classroom/zhuzi/${name}.png`, fruit),
  ...named(beadStyles, name => `classroom/zhuzi/${name}.png`, parts => drawing(100, 54, parts, 1.4)),
  // The page's icon. A browser asks anew for what it shows there, and takes it from every image with that address meanwhile.
  'icon.png': drawing(100, 100, at(0, 23, 1, beadStyles.basic_set_ic_bead), 0.64),

  'classroom/zhuzi/zhuzi_ic_nor.png': drawing(100, 46, `<g opacity="0.8">${bead(50, 23, 96, 42, '#E3E6EE', { line: 2 })}</g>`, 1.6),
  'classroom/zhuzi/zhuzi_ic_sel_cyan.png': played(colours.cyan),
  'classroom/zhuzi/zhuzi_ic_sel_red.png': played(colours.red),
  'classroom/zhuzi/bule_answer_true.png': played(colours.cyan, right),
  'classroom/zhuzi/red_answer_true.png': played(colours.red, right),
  'classroom/zhuzi/bule_answer_false.png': played(colours.cyan, wrong),
  'classroom/zhuzi/red_answer_false.png': played(colours.red, wrong),
  'classroom/zhuzi/border_answer_true.png': drawing(100, 46, missing, 1.6),
  'classroom/zizhuchuti_skill/zizhuchuti_tingxinsuan_ic_cyanBead.png': played(colours.cyan),
  'classroom/zizhuchuti_skill/zizhuchuti_tingxinsuan_ic_redBead.png': played(colours.red),

  'classroom/point/pink_point.png': point('#FF8FB0'),
  'classroom/point/red_point.png': point(colours.red),
  'classroom/point/red_point_1.png': point('#F0463A'),

  ...named(colours, name => `${skill}_ic_bead_${name}.png`, canvasBead),
  ...named({ cyan: colours.cyan, green: colours.green, purple: colours.purple, yellow: colours.yellow }, name => `${skill}_ic_beadsCombination_${name}.png`, beadTile),

  // The digits above the rods are brown here and stand above the frame; on the touch abacuses they are white and stand on it.
  [`${skill}_bg_abacus.png`]: drawing(1037, 421, frame({ ...under(geometries.demonstration), top: 34, bottom: 386, field: [61, 359], beam: [138, 167], side: 50, ...light }), 1.8),
  [`${skill}_bg_eleven_abacus_light.png`]: drawing(1626, 660, frame({ ...elevenFrame, ...light })),
  [`${skill}_bg_eleven_abacus.png`]: drawing(1626, 660, frame({ ...elevenFrame, ...dark })),
  [`${skill}_bg_nine_abacus_light.png`]: drawing(1633, 789, frame({ ...nineFrame, ...light })),
  [`${skill}_bg_nine_abacus.png`]: drawing(1633, 789, frame({ ...nineFrame, ...dark })),
}
