/** Avatars of users without a photo, and of the two speakers in the drill that asks two questions at the same time. */
import type { Person } from './kit/people'
import { lighter } from './kit/colour'
import { drawing } from './kit/drawing'
import { bust, people, portrait } from './kit/people'
import { at, blend, clip, ellipse, group, stroke } from './kit/shape'

function drawRoundAvatar(person: Person, backgroundColour: string) {
  const circlePath = ellipse(166.5, 167.5, 158)
  return drawing(333, 335, group(
    blend(circlePath, [lighter(backgroundColour, 0.5), backgroundColour]),
    clip(circlePath, at(24, 36, 1.43, bust(person))),
    stroke(circlePath, '#FFFFFF', 12),
  ))
}

export const heads = {
  'teacher/head_portrait/head_portrait_boy.png': drawing(200, 200, portrait(people.boy, '#FFD76A')),
  'teacher/head_portrait/head_portrait_girl.png': drawing(200, 200, portrait(people.girl, '#A5E0F5')),
  'student/twins/avatar_man.png': drawRoundAvatar(people.man, '#A5DDF8'),
  'student/twins/avatar_woman.png': drawRoundAvatar(people.woman, '#FFD0DC'),
}
