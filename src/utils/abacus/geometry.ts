/** The abacuses that are drawn on a canvas, in units of their own drawing. */
export interface Geometry {
  width: number
  height: number
  /** Room around the drawing for the hands on the outer rods. */
  overhang?: number
  /** The pictures below `zhifayanshi_skill/` for the light theme and for other ones. */
  background: [light: string, other: string]
  rods: number
  firstRod: number
  pitch: number
  /** Where the heaven bead rests, and its way down to the beam. */
  heaven: { rest: number, travel: number }
  /** Where the first earth bead rests, the distance to the next, and their way up to the beam. */
  earth: { rest: number, pitch: number, travel: number }
  beadScale: number
  label: { fontSize: number, fill: string }
}

const eleven = 'zhifayanshi_bg_eleven_abacus'
const nine = 'zhifayanshi_bg_nine_abacus'

export const geometries = {
  demonstration: {
    width: 1037,
    height: 421,
    overhang: 180,
    background: ['zhifayanshi_bg_abacus', 'zhifayanshi_bg_abacus'],
    rods: 11,
    firstRod: 100,
    pitch: 83.5,
    heaven: { rest: 76.5, travel: 46.5 },
    earth: { rest: 253.5, pitch: 30, travel: 71.5 },
    beadScale: 1,
    label: { fontSize: 29, fill: '#5A2420' },
  },
  elevenColumn: {
    width: 1626,
    height: 660,
    background: [`${eleven}_light`, eleven],
    rods: 11,
    firstRod: 162,
    pitch: 130.5,
    heaven: { rest: 120, travel: 74 },
    earth: { rest: 400, pitch: 46, travel: 113 },
    beadScale: 1.5,
    label: { fontSize: 50, fill: '#FFFFFF' },
  },
  nineColumn: {
    width: 1633,
    height: 789,
    background: [`${nine}_light`, nine],
    rods: 9,
    firstRod: 190,
    pitch: 156.5,
    heaven: { rest: 140, travel: 95 },
    earth: { rest: 512, pitch: 46, travel: 174 },
    beadScale: 1.5,
    label: { fontSize: 50, fill: '#FFFFFF' },
  },
} satisfies Record<string, Geometry>

/** The heights of a bead at rest and against the beam. */
export function heights({ heaven, earth }: Geometry, bead: number): { rest: number, set: number } {
  const rest = bead ? earth.rest + earth.pitch * (bead - 1) : heaven.rest
  return { rest, set: bead ? rest - earth.travel : rest + heaven.travel }
}
