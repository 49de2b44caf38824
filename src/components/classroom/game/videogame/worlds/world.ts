import type { Texture } from 'pixi.js'
import type { Game } from '../../kit/game'
import type { Room, Spot } from '../../kit/room'
import type { Settings } from '../rules'

/** A box of the page with a number in it, by its middle and its size. */
export interface Box extends Spot { width: number, height: number }

/** What only one of the worlds has: how it asks, what there is to choose from, and what an answer brings about. */
export interface World {
  choices: number
  /** The texts that are read aloud of an answer. Elsewhere it is shown. */
  read?: (answer: string, settings: Settings) => readonly string[]
  /** Where the answer is shown. */
  question?: Box & { as: 'beads' | 'digits' }
  /** Where the choices are, if they are numbers shown as beads. Elsewhere they belong to the drawing. */
  abacuses?: readonly Box[]
  /** The same for long numbers. To be counted, their beads take the room of what happens after an answer. */
  wideAbacuses?: readonly Box[]
  /** Heard after a right answer. */
  clip: 'win' | 'wudong'
  /** After so many milliseconds it is heard whether an answer is right. */
  delay: number
  /** Puts its pieces into a room, those that can be chosen with `choose`. */
  build: (game: Game, room: Room, choose: (at: number) => void) => Pieces
}

interface Pieces {
  /** Writes the numbers that can be chosen now. */
  offer?: (choices: readonly string[]) => void
  /** Plays what a choice brings about, and ends as it began. */
  act: (at: number, isRight: boolean) => Promise<void>
}

/** Of the numbers on the page. */
export const beadIcon = 'zhifayanshi_skill/zhifayanshi_ic_bead_yellow'

/** A card grows out of a place, and is gone once it has been seen. */
export async function showCard(room: Room, picture: Texture, from: Spot, { x, y }: Spot, how: { duration: number, ease: string }) {
  const card = room.show(picture, from.x, from.y, 0.1)
  void room.move(card, { x, y, ...how })
  await room.move(card.scale, { x: 1.5, y: 1.5, ...how })
  await room.life.wait(2000)
  card.destroy()
}
