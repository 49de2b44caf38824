/** Twelve head pictures for the students of the demonstration. */
import { people, portrait } from '../../art/pictures/kit/people'

const children = [people.boy, people.girl, people.woman, people.boy]
const hairs = ['#5A4038', '#3F3840', '#6B4638', '#46343A', '#7A5242']
const shirts = ['#FF8A5C', '#FFD400', '#5AA9E6', '#9B7BEA', '#FF8FA3', '#62C95A', '#35C3DC']
const grounds = ['#FFD95E', '#A9DDF3', '#BFE5A8']

export const faces = Array.from({ length: 12 }, (_, at) => `head-${at + 1}.svg`)

export function face(name: string) {
  const at = faces.indexOf(name)
  const of = <T>(list: readonly T[]) => list[at % list.length]!
  return `<svg xmlns="http://www.w3.org/2000/svg" width="200" height="200" viewBox="0 0 200 200">${
    portrait({ ...of(children), hair: of(hairs), shirt: of(shirts) }, of(grounds))}</svg>`
}
