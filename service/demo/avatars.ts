/** Draws the twelve avatars of the demonstration's students. */
import { drawPortrait, people } from '../../art/pictures/shared/people'

const bodyTypes = [people.boy, people.girl, people.woman, people.boy]
const hairColours = ['#5A4038', '#3F3840', '#6B4638', '#46343A', '#7A5242']
const shirtColours = ['#FF8A5C', '#FFD400', '#5AA9E6', '#9B7BEA', '#FF8FA3', '#62C95A', '#35C3DC']
const backgroundColours = ['#FFD95E', '#A9DDF3', '#BFE5A8']

export const avatarFileNames = Array.from({ length: 12 }, (_, index) => `head-${index + 1}.svg`)

export function drawAvatarSvg(fileName: string): string {
  const index = avatarFileNames.indexOf(fileName)
  const pickByIndex = <T>(options: readonly T[]) => options[index % options.length]!
  return `<svg xmlns="http://www.w3.org/2000/svg" width="200" height="200" viewBox="0 0 200 200">${
    drawPortrait({ ...pickByIndex(bodyTypes), hair: pickByIndex(hairColours), shirt: pickByIndex(shirtColours) }, pickByIndex(backgroundColours))}</svg>`
}
