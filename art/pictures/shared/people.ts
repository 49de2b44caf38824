/** Draws children and adults. All of them have a round head and a simple face. */
import type { Point } from './svg'
import { palette } from '@/config/palette'
import { darkenColour, lightenColour } from './colour'
import { drawFace } from './face'
import { drawShape, fillPath, fillWithGradient, getEllipsePath, getRectanglePath, joinElements, placeAt, strokePath } from './svg'

export interface Person {
  kind: 'boy' | 'girl' | 'man' | 'woman'
  /** Colour of the hair. */
  hair: string
  /** Colour of the shirt. */
  shirt: string
  /** Colour of the skin. */
  skin?: string
}

const smallStyle = { line: 2.4, shade: 7, light: 3 }

/** Draws the head and the shoulders, in an area of 200 by 200. */
export function drawHeadAndShoulders(person: Person): string {
  const { shirt, skin = '#FFD9B8' } = person
  const collar = person.kind === 'man'
    ? joinElements(
        fillPath('M82 146L100 170L118 146L126 154L104 186H96L74 154Z', '#FFFFFF'),
        drawShape('M94 166H106L110 200L100 212L90 200Z', palette.wrong, { line: 1, shade: 3, light: 0 }),
      )
    : person.kind === 'woman' ? fillPath('M76 148Q100 178 124 148Q112 142 100 142Q88 142 76 148Z', skin) : strokePath('M78 150Q100 168 122 150', '#FFFFFF', 7)
  return joinElements(
    drawShape('M22 214Q24 148 100 145Q176 148 178 214Z', shirt, smallStyle),
    fillPath(getRectanglePath(86, 126, 28, 28, 10), darkenColour(skin, 0.08)),
    collar,
    drawPersonHead(person),
  )
}

/** Draws an avatar of 200 by 200: head and shoulders on a coloured background. */
export function drawPortrait(person: Person, backgroundColour: string): string {
  return joinElements(fillWithGradient(getRectanglePath(0, 0, 200, 200), [lightenColour(backgroundColour, 0.45), backgroundColour]), placeAt(8, 14, 0.92, drawHeadAndShoulders(person)))
}

/** Draws only the head of a person, centred on 100, 88. */
export function drawPersonHead({ kind, hair, skin = '#FFD9B8' }: Person): string {
  const pigtails = drawShape(getEllipsePath(30, 104, 19, 25) + getEllipsePath(170, 104, 19, 25), hair, smallStyle) + fillPath(getEllipsePath(43, 84, 7) + getEllipsePath(157, 84, 7), palette.wrong)
  const longHair = drawShape('M40 92Q36 18 100 18Q164 18 160 92Q166 124 160 142Q150 158 130 146H70Q50 158 40 142Q34 124 40 92Z', hair, smallStyle)
  const hairBehindHead = { boy: '', man: '', girl: pigtails, woman: longHair }[kind]
  const hairOverForehead = {
    boy: 'M44 88Q34 22 98 20Q106 10 116 14Q110 18 114 22Q166 28 156 88Q152 70 142 60Q124 66 108 56Q90 70 60 62Q48 72 44 88Z',
    girl: 'M44 90Q36 20 100 20Q164 20 156 90Q154 70 144 58Q120 66 100 44Q80 66 56 58Q46 70 44 90Z',
    man: 'M45 82Q40 22 92 20Q164 14 156 82Q150 68 148 54Q104 58 82 40Q72 56 54 56Q50 68 45 82Z',
    woman: 'M44 98Q36 20 100 20Q164 20 156 98Q154 66 128 44Q104 66 58 66Q46 78 44 98Z',
  }[kind]
  const glasses = kind === 'man' ? strokePath(`${getEllipsePath(82.5, 91, 11.5)}${getEllipsePath(117.5, 91, 11.5)}M94 89Q100 85 106 89`, '#6A7A9A', 2.6) : ''
  return joinElements(
    hairBehindHead,
    drawShape(getEllipsePath(47, 94, 10, 12) + getEllipsePath(153, 94, 10, 12), skin, smallStyle),
    drawShape('M48 84Q48 36 100 36Q152 36 152 84Q152 138 100 140Q48 138 48 84Z', skin, { ...smallStyle, shade: 5 }),
    drawFace(100, 92, 1.65),
    glasses,
    drawShape(hairOverForehead, hair, { ...smallStyle, shade: 5 }),
  )
}

export interface Pose {
  /** Positions of the left and the right hand in the picture. The shoulders are at -10, -36 and 10, -36. */
  hands?: readonly [Point, Point]
  /** Positions of the feet, and their rotation in degrees. If set, no shadow is drawn on the ground. */
  feet?: readonly (readonly [x: number, y: number, degrees?: number])[]
  /** Colour of the mittens. A person with mittens also has long sleeves. */
  mittens?: string
  /** SVG elements that are drawn over the shirt, for example an apron. */
  clothes?: string
  /** Replaces the person's head, for example with the head of an animal. Centred on 0, 0 and about 160 wide. */
  head?: string
}

/** Draws a whole person, about 100 high, with the feet at 0, 0. The person waves if `hands` isn't set. */
export function drawPerson(person: Person, trouserColour = '#5B7FC7', { hands = [[-19, -22], [25, -53]], feet, mittens, clothes = '', head: otherHead }: Pose = {}): string {
  const { shirt, skin = '#FFD9B8' } = person
  const hasSkirt = person.kind === 'girl' || person.kind === 'woman'
  const drawLimb = (path: string, colour: string, width: number) => strokePath(path, darkenColour(colour, 0.3), width + 2) + strokePath(path, colour, width)
  const drawArm = ([x, y]: Point, direction: number) => {
    const elbow = [(direction * 10 + x) / 2 + direction * 3, (y - 36) / 2 + 3] as const
    const path = `M${direction * 10} -36Q${elbow} ${x} ${y}`
    return mittens
      ? drawLimb(path, shirt, 7) + drawShape(getEllipsePath(x, y, 5), mittens, { line: 1, shade: 2, light: 0 })
      : drawLimb(path, skin, 5) + drawLimb(`M${direction * 10} -36L${(direction * 10 + elbow[0]) / 2} ${(elbow[1] - 36) / 2}`, shirt, 6.5)
  }
  const drawLeg = ([x, y, degrees = 0]: readonly [x: number, y: number, degrees?: number], direction: number) => joinElements(
    hasSkirt ? drawLimb(`M${direction * 6} -15L${x} ${y - 3}`, skin, 5) : drawLimb(`M${direction * 5.5} -20L${x} ${y - 4}`, trouserColour, 7),
    placeAt(x, y, 1, drawShape('M-5.5 2Q-5.5 -4 0 -4Q5.5 -4 5.5 2Z', palette.wrong, { line: 0.8, shade: 1, light: 0 }), degrees),
  )
  return joinElements(
    feet ? '' : fillPath(getEllipsePath(0, 0, 22, 3.5), '#3A5A30', 0.22),
    ...(feet ?? [[-6.5, -1], [6.5, -1]] as const).map((foot, i) => drawLeg(foot, i * 2 - 1)),
    hasSkirt
      ? drawShape('M-11 -40H11L18 -13Q0 -8 -18 -13Z', shirt, { line: 1, shade: 3, light: 1 })
      : drawShape(getRectanglePath(-12, -42, 24, 25, 8), shirt, { line: 1, shade: 3, light: 1 }),
    clothes,
    drawArm(hands[0], -1),
    drawArm(hands[1], 1),
    otherHead ? placeAt(0, -60, 0.23, otherHead) : placeAt(-32, -86.5, 0.32, drawPersonHead(person)),
  )
}

export const people = {
  boy: { kind: 'boy', hair: '#6B4638', shirt: palette.sky },
  girl: { kind: 'girl', hair: '#7A4A38', shirt: '#FF8FA3' },
  man: { kind: 'man', hair: '#4F4148', shirt: '#6FA8DC' },
  woman: { kind: 'woman', hair: '#8A5240', shirt: '#F58F6C' },
} as const satisfies Record<string, Person>
