/** Spot the difference: a gallery, and the scenes that hang there. */
import type { Drawing, Made } from '../kit/drawing'
import { palette } from '@/config/palette'
import { animals } from '../kit/animals'
import { atlas } from '../kit/atlas'
import { coin } from '../kit/cards'
import { darker } from '../kit/colour'
import { digit } from '../kit/digits'
import { drawing } from '../kit/drawing'
import { letters, signs, tile, title } from '../kit/game'
import { at, blend, box, ellipse, flat, group, solid, star, stroke } from '../kit/shape'
import { lettering } from '../kit/text'
import { draw, sceneFiles, side } from './scene'
import { scenes } from './scenes'

const [width, height] = [1920, 1080]
const [violet, gold] = ['#8E6AD8', '#FFC93C']

const wall = group(
  blend(box(0, 0, width, height), ['#E6DAFB', '#CDB8F3']),
  ...Array.from({ length: 16 }, (_, i) => flat(box(i * 120 + 30, 0, 60, height), '#FFFFFF', 0.16)),
  flat(box(0, 962, width, 118), '#E3B27C'),
  flat(box(0, 1000, width, 4) + box(0, 1040, width, 4), '#C98F55', 0.6),
  flat(box(0, 946, width, 18), '#FFF9EC'),
  flat(box(0, 964, width, 5), '#B98A5A', 0.5),
)

/** For a square picture with its upper left corner at a place. */
function frame(x: number, y: number, size: number, edge: number) {
  const outer = (dx: number, dy: number) => box(x - edge + dx, y - edge + dy, size + 2 * edge, size + 2 * edge, edge)
  return flat(outer(5, 9), '#5A3A8A', 0.25) + solid(outer(0, 0), gold, { line: 3, shade: edge / 3, light: edge / 5 })
}

/** What the game is about, shown with two cats. */
function cat(tie: string) {
  return drawing(400, 400, group(
    frame(40, 36, 320, 24),
    blend(box(40, 36, 320, 320), ['#C9F0FB', '#8ED0F5']),
    at(200, 186, 1.5, animals.cat),
    at(200, 314, 1.9, solid('M0 0L-26 -15V15ZM0 0L26 -15V15Z', tie, { line: 2, shade: 4, light: 2 }) + solid(ellipse(0, 0, 7), darker(tie, 0.1), { line: 2, shade: 2, light: 0 })),
  ))
}

function level(name: string, colour: string, count: number) {
  return tile(name, colour, group(
    digit(count, -78, 0, 112, palette.ink),
    flat(lettering('处不同', 38, 20, 54, 2), palette.ink),
  ))
}
function count(value: number) {
  return drawing(900, 110, group(
    letters('每张图有', 190, 74, 54, violet, 4),
    coin(356, 55, 38, gold, digit(value, 0, 0, 50, palette.ink)),
    letters('处不相同的地方!', 606, 74, 54, violet, 4),
  ))
}

const names = Object.keys(scenes)
const small = 300

/** A scene as it hangs in the choice. */
function choice(name: string, i: number) {
  const edge = 12
  return group(
    flat(box(i * small, 0, small, small), darker(gold, 0.1)),
    flat(box(i * small + 3, 3, small - 6, small - 6), gold),
    `<svg x="${i * small + edge}" y="${edge}" width="${small - 2 * edge}" height="${small - 2 * edge}" viewBox="0 0 ${side} ${side}">${draw(scenes[name]!, 'usual').parts}</svg>`,
  )
}

export const magicmirror: Record<string, Drawing | Made | string> = {
  'magicmirror/img/gallery.jpg': drawing(width, height, wall),
  'magicmirror/img/pair.jpg': drawing(width, height, group(wall, frame(150, 140, side, 8), frame(970, 140, side, 8))),
  'magicmirror/img/scenes.jpg': drawing(small * names.length, small, names.map(choice).join('')),
  'magicmirror/img/scenes.jpg.json': JSON.stringify({ frames: Object.fromEntries(names.map((name, i) =>
    [`scene_${name}`, { frame: { x: i * small, y: 0, w: small, h: small } }])) }),
  ...Object.assign({}, ...names.map(name => sceneFiles(`magicmirror/gamescene/scene_${name}`, scenes[name]!))),
  ...atlas('magicmirror/img/a0', {
    ...signs,
    title: title('找不同', violet),
    cat: cat('#FF5F5F'),
    otherCat: cat('#4FB8F0'),
    primary: level('初级', '#C8EBA0', 3),
    intermediate: level('中级', '#FFE08A', 5),
    advanced: level('高级', '#F7B5A5', 8),
    advice: drawing(1200, 100, letters('认真观察两张图, 然后在右边点击不一样的地方', 600, 68, 48, violet, 4)),
    count_primary: count(3),
    count_intermediate: count(5),
    count_advanced: count(8),
    found: drawing(120, 120, stroke(ellipse(60, 60, 48), '#FFFFFF', 18) + stroke(ellipse(60, 60, 48), '#F5333F', 10)),
    spark: drawing(48, 48, flat(star(24, 25, 22), '#FFFFFF')),
  }),
}
