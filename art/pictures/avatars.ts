/** Avatars of users without a photo, and of the two speakers in the drill that asks two questions at the same time. */
import type { Person } from './shared/people'
import { lightenColour } from './shared/colour'
import { createDrawing } from './shared/drawing'
import { drawHeadAndShoulders, drawPortrait, people } from './shared/people'
import { clipToPath, fillWithGradient, getEllipsePath, joinElements, placeAt, strokePath } from './shared/svg'

/**
 * The picture is 333 by 335, so the circle's centre at 166.5, 167.5 is its exact middle. A radius
 * of 158 plus half of the 12 wide rim reaches 164, which still fits.
 */
function drawRoundAvatar(person: Person, backgroundColour: string) {
  const circlePath = getEllipsePath(166.5, 167.5, 158)
  // The order matters: the gradient lies behind the person, and the white rim comes last so that
  // it covers the edge where the clip cuts off the shoulders.
  return createDrawing(333, 335, joinElements(
    fillWithGradient(circlePath, [lightenColour(backgroundColour, 0.5), backgroundColour]),
    clipToPath(circlePath, placeAt(24, 36, 1.43, drawHeadAndShoulders(person))),
    strokePath(circlePath, '#FFFFFF', 12),
  ))
}

export const avatars = {
  'teacher/head_portrait/head_portrait_boy.png': createDrawing(200, 200, drawPortrait(people.boy, '#FFD76A')),
  'teacher/head_portrait/head_portrait_girl.png': createDrawing(200, 200, drawPortrait(people.girl, '#A5E0F5')),
  'student/twins/avatar_man.png': drawRoundAvatar(people.man, '#A5DDF8'),
  'student/twins/avatar_woman.png': drawRoundAvatar(people.woman, '#FFD0DC'),
}
