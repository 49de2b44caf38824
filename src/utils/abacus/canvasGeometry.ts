/** Sizes and positions in an abacus drawing on a canvas, in pixels of the unscaled drawing. */
export interface AbacusGeometry {
  width: number
  height: number
  /** Extra space on both sides and below, for the hands on the outer rods. */
  overhang?: number
  /** Names of the background pictures below `zhifayanshi_skill/`: for the light theme, and for all other themes. */
  background: [light: string, other: string]
  rodCount: number
  /** X position of the leftmost rod. */
  firstRod: number
  /** Distance between two rods. */
  pitch: number
  /** Y position of the heaven bead away from the beam (梁), and its distance to the beam. */
  heaven: { rest: number, travel: number }
  /** Y position of the first earth bead away from the beam, distance between two beads, and distance to the beam. */
  earth: { rest: number, pitch: number, travel: number }
  beadScale: number
  label: { fontSize: number, fill: string }
}

const elevenRodBackground = 'zhifayanshi_bg_eleven_abacus'
const nineRodBackground = 'zhifayanshi_bg_nine_abacus'

export const abacusGeometries = {
  demonstration: {
    width: 1037,
    height: 421,
    overhang: 180,
    background: ['zhifayanshi_bg_abacus', 'zhifayanshi_bg_abacus'],
    rodCount: 11,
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
    background: [`${elevenRodBackground}_light`, elevenRodBackground],
    rodCount: 11,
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
    background: [`${nineRodBackground}_light`, nineRodBackground],
    rodCount: 9,
    firstRod: 190,
    pitch: 156.5,
    heaven: { rest: 140, travel: 95 },
    earth: { rest: 512, pitch: 46, travel: 174 },
    beadScale: 1.5,
    label: { fontSize: 50, fill: '#FFFFFF' },
  },
} satisfies Record<string, AbacusGeometry>

/** Returns the two y positions of a bead: `rest` away from the beam, `set` at the beam. Bead 0 is the heaven bead. */
export function getBeadYPositions({ heaven, earth }: AbacusGeometry, bead: number): { rest: number, set: number } {
  const rest = bead ? earth.rest + earth.pitch * (bead - 1) : heaven.rest
  return { rest, set: bead ? rest - earth.travel : rest + heaven.travel }
}
