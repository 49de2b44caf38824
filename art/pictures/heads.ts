/** Head pictures: what a user without a photo shows, and the two voices of the two-stream drill. */
import type { Person } from './kit/people'
import { lighter } from './kit/colour'
import { drawing } from './kit/drawing'
import { bust, people, portrait } from './kit/people'
import { at, blend, clip, ellipse, group, stroke } from './kit/shape'

function voice(person: Person, ground: string) {
  const circle = ellipse(166.5, 167.5, 158)
  return drawing(333, 335, group(
    blend(circle, [lighter(ground, 0.5), ground]),
    clip(circle, at(24, 36, 1.43, bust(person))),
    stroke(circle, '#FFFFFF', 12),
  ))
}

export const heads = {
  'teacher/head_portrait/head_portrait_boy.png': drawing(200, 200, portrait(people.boy, '#FFD76A')),
  'teacher/head_portrait/head_portrait_girl.png': drawing(200, 200, portrait(people.girl, '#A5E0F5')),
  'student/twins/avatar_man.png': voice(people.man, '#A5DDF8'),
  'student/twins/avatar_woman.png': voice(people.woman, '#FFD0DC'),
}
