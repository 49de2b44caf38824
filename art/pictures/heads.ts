/** Head pictures: what a user without a photo shows, and the two voices of the two-stream drill. */
import type { Person } from './kit/people'
import { lighter } from './kit/colour'
import { drawing } from './kit/drawing'
import { bust, people } from './kit/people'
import { at, blend, box } from './kit/shape'

function portrait(person: Person, ground: string) {
  return drawing(200, 200, `${blend(box(0, 0, 200, 200), [lighter(ground, 0.45), ground])}${at(8, 14, 0.92, bust(person))}`)
}

function voice(person: Person, ground: string) {
  return drawing(333, 335, `<clipPath id="round"><path d="${box(8, 8, 317, 319, 159)}"/></clipPath>${
    blend(box(8, 8, 317, 319, 159), [lighter(ground, 0.5), ground])}<g clip-path="url(#round)">${at(24, 36, 1.43, bust(person))}</g><path d="${box(8, 8, 317, 319, 159)}" fill="none" stroke="#FFFFFF" stroke-width="12"/>`)
}

export const heads = {
  'teacher/head_portrait/head_portrait_boy.png': portrait(people.boy, '#FFD76A'),
  'teacher/head_portrait/head_portrait_girl.png': portrait(people.girl, '#A5E0F5'),
  'student/twins/avatar_man.png': voice(people.man, '#A5DDF8'),
  'student/twins/avatar_woman.png': voice(people.woman, '#FFD0DC'),
}
