/** Twelve head pictures: four haircuts in three colourings. */
interface Colours { ground: string, light: string, hair: string, shine: string, shirt: string }

const colourings: Colours[] = [
  { ground: '#FFD95E', light: '#FFE793', hair: '#5A3A2E', shine: '#7A5242', shirt: '#FF8A5C' },
  { ground: '#A9DDF3', light: '#C9EBF9', hair: '#3B3440', shine: '#5A5063', shirt: '#FFD400' },
  { ground: '#BFE5A8', light: '#D8F1C8', hair: '#8A5530', shine: '#AB7244', shirt: '#5AA9E6' },
]

/** What lies behind the head, and what lies over the forehead. */
const haircuts = [
  // short, with a parting
  ({ hair, shine }: Colours) => ['', `<path d="M51 96C44 52 74 34 102 34c30 0 54 20 47 62-7-14-16-22-26-26-22 8-50 6-64-4-4 8-6 18-8 30Z" fill="${hair}"/><path d="M70 58c6-9 16-14 28-14" stroke="${shine}" stroke-width="6" fill="none"/>`],
  // two bunches
  ({ hair, shine, shirt }: Colours) => [
    `<circle cx="40" cy="92" r="19" fill="${hair}"/><circle cx="160" cy="92" r="19" fill="${hair}"/><circle cx="54" cy="82" r="7" fill="${shirt}"/><circle cx="146" cy="82" r="7" fill="${shirt}"/>`,
    `<path d="M50 98c-6-40 20-64 50-64s56 24 50 64c-6-18-24-30-50-32-26 2-44 14-50 32Z" fill="${hair}"/><path d="M70 58c6-9 16-14 28-14" stroke="${shine}" stroke-width="6" fill="none"/>`,
  ],
  // long, with a fringe
  ({ hair, shine }: Colours) => [
    `<path d="M44 100c0-44 24-68 56-68s56 24 56 68v38c0 12-10 16-20 16H64c-10 0-20-4-20-16Z" fill="${hair}"/>`,
    `<path d="M52 92c-2-34 20-54 48-54s50 20 48 54c-14 4-82 4-96 0Z" fill="${hair}"/><path d="M70 60c6-9 16-14 28-14" stroke="${shine}" stroke-width="6" fill="none"/>`,
  ],
  // curls
  ({ hair, shine }: Colours) => ['', `${[[56, 74, 17], [74, 54, 19], [100, 46, 21], [126, 54, 19], [144, 74, 17]].map(([x, y, r]) => `<circle cx="${x}" cy="${y}" r="${r}" fill="${hair}"/>`).join('')}<path d="M78 50c5-6 11-9 18-9" stroke="${shine}" stroke-width="6" fill="none"/>`],
]

export const faces = Array.from({ length: 12 }, (_, at) => `head-${at + 1}.svg`)

export function face(name: string) {
  const at = faces.indexOf(name)
  const colours = colourings[at % colourings.length]!
  const [behind, over] = haircuts[at % haircuts.length]!(colours)
  return `<svg xmlns="http://www.w3.org/2000/svg" width="200" height="200" viewBox="0 0 200 200" stroke-linecap="round">
<rect width="200" height="200" fill="${colours.ground}"/><circle cx="78" cy="70" r="92" fill="${colours.light}"/>
${behind}
<path d="M34 200c4-34 30-48 66-48s62 14 66 48Z" fill="${colours.shirt}"/><path d="M86 140h28v14c0 10-28 10-28 0Z" fill="#EDB48C"/>
<circle cx="49" cy="104" r="10" fill="#F3BF99"/><circle cx="151" cy="104" r="10" fill="#F3BF99"/>
<path d="M52 98c0-32 22-48 48-48s48 16 48 48c0 30-20 52-48 52s-48-22-48-52Z" fill="#FCD2B0"/>
${over}
<circle cx="82" cy="106" r="5.5" fill="#4A2E2A"/><circle cx="118" cy="106" r="5.5" fill="#4A2E2A"/>
<path d="M88 124q12 11 24 0" stroke="#B4573F" stroke-width="5" fill="none"/>
<circle cx="69" cy="120" r="8" fill="#F9A98F" opacity=".7"/><circle cx="131" cy="120" r="8" fill="#F9A98F" opacity=".7"/>
</svg>`
}
