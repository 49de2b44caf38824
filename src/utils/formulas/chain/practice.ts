/** Chains in which one formula is at work, among moves that were taught before it. */
import type { FormulaInput } from '../rules'
import type { Course } from './course'
import type { Draft, Rod } from './draft'
import type { Kind } from './search'
import type { StrokeRequest } from './strokes'
import { draw, pick } from '@/utils/random'
import { digitOn, hasRod, powers } from '../rods'
import { appears, valuesOf } from '../rules'
import { movesOn, totalOf, writeStroke } from './draft'

/** So many drafts draw freely and want the formula early. Later ones lean towards it instead. */
const freeDrafts = 30
/** Some formulas can't show twice in short strokes. After so many drafts a chain that shows them once will do. */
const strictDrafts = 120
/** How often a stroke that spoils its chain is drawn again before the draft is given up. */
const redrawLimit = 100
/** What a digit brings on average, since some are taken away. */
const usualDigit = 3
/** The least first digit of a number that none may exceed. */
const largeDigit = 6

interface Aim {
  course: Course
  request: StrokeRequest
  /** The formula has to show more often than that. */
  displayTarget: number
}

export function practisingChains(aim: Aim): Kind {
  const { needs } = aim.course
  return {
    least: needs.total,
    next: draft => draft.strokes.length >= needs.within && draft.misses < freeDrafts && !hasShown(aim, draft)
      ? undefined
      : nextStroke(aim, draft),
    accepts: draft => hasShown(aim, draft) && totalOf(draft) > 0,
  }
}

/** The first stroke that counts. A single move is worked on what stands there already, wherever that can be had. */
function countsFrom({ request: { move } }: Aim, { misses }: Draft) {
  return move && misses < strictDrafts ? 1 : 0
}

function hasShown(aim: Aim, draft: Draft) {
  const { plan, strokes, misses } = draft
  const times = strokes.slice(countsFrom(aim, draft)).reduce((sum, { displayCount }) => sum + displayCount, 0)
  // Nothing leads one-digit strokes back to a ten that they have crossed.
  const repeatable = !aim.course.mainFormulas.preNumbers || plan.some(({ digitsQuantity }) => digitsQuantity > 1)
  return times > (repeatable && misses < strictDrafts ? aim.displayTarget : 0)
}

function nextStroke(aim: Aim, draft: Draft) {
  const { course: { mainFormulas }, request: { largestFirst } } = aim
  const [first] = draft.strokes
  const least = Math.max(pace(aim.course, draft), largestFirst && !first ? largeDigit : 0)
  for (let redraws = 0; redraws < redrawLimit; redraws++) {
    const sign = least ? 1 : signFor(aim.course, draft, redraws)
    const stroke = writeStroke(draft, sign, rod => digitFor(aim, draft, rod, rod.place ? 0 : least), mainFormulas)
    if (stroke && !(largestFirst && first && Math.abs(stroke.num) > first.num))
      return stroke
  }
}

/**
 * The first digit that every stroke has to add from here on, so that the total gets to where the formula can show at
 * all; 0 while digits as they come will do.
 */
function pace({ needs, mainFormulas }: Course, draft: Draft) {
  const missing = needs.total - totalOf(draft)
  if (missing <= 0)
    return 0
  const rest = draft.plan.slice(draft.strokes.length)
  // The last stroke can lead its own last digit there, as 83+17 does to 93+7, but not by taking away.
  const last = rest.at(-1)!.digitsQuantity
  if (last === 1 || mainFormulas.cfg?.symbol === -1)
    rest.pop()
  const pace = missing / rest.reduce((sum, { digitsQuantity }) => sum + powers[digitsQuantity - 1]!, 0)
  return pace > usualDigit ? pace : 0
}

function signFor(course: Course, draft: Draft, redraws: number) {
  const [total, { digitsQuantity }] = [totalOf(draft), draft.plan[draft.strokes.length]!]
  if (!draft.strokes.length || !hasRod(total, digitsQuantity - 1))
    return 1
  // Where 9 may not carry yet, 990 asks for an addition because of its 0 and has none to offer.
  return redraws < 5 ? offeredSign(course, digitsQuantity, total) : draw() < 0.5 ? 1 : -1
}

/** The sign for which the rods under a stroke offer moves, or a weighted draw when they offer both. */
function offeredSign({ moves, mainFormulas }: Course, length: number, total: number) {
  let [additions, subtractions, onlyUp] = [0, 0, false]
  for (let rod = 0; rod < length; rod++) {
    const { p, n } = moves[digitOn(total, rod)]!
    if (!p.length && n.length)
      return -1
    onlyUp ||= !n.length && p.length > 0
    additions += p.length
    subtractions += n.length
  }
  if (onlyUp || (subtractions > 1.5 * additions && draw() < 0.3))
    return 1
  return draw() < (mainFormulas.cfg?.symbol === -1 ? 0.5 : 0.7) ? 1 : -1
}

/** A signed digit for one rod, not below `least` where that can be had. */
function digitFor(aim: Aim, draft: Draft, rod: Rod, least: number): number {
  const { course: { moves, mainFormulas, takesTurns }, request: { move, otherFormulas } } = aim
  const { excludedFormulas: excluded, cfg, preNumbers } = mainFormulas
  const { strokes, turns, misses } = draft
  const all = moves[rod.d]!

  if (!least && (move || misses >= freeDrafts) && draw() < 0.5) {
    const leading = leadingMoves(aim, draft, rod)
    if (leading.length)
      return pick(leading)
  }
  // A carry is met by any digits on the way to it, unless the other formulas are asked for.
  const anyFormula = !cfg || (preNumbers && otherFormulas === undefined)
  const usual = movesOn(anyFormula ? all : favoured(aim, draft, rod), rod, takesTurns && !preNumbers ? turns : undefined, excluded)
  if (usual.length) {
    const enough = usual.filter(value => value >= Math.min(least, Math.max(...usual)))
    return pick(least ? enough : usual)
  }
  if (!strokes.length && rod.place)
    return 0
  const second = movesOn(all, rod, takesTurns ? turns : undefined, excluded)
  return pick(second.length ? second : movesOn(all, { ...rod, previous: 0 }, undefined, excluded)) ?? 0
}

/** The moves that show the practised formula, or else those after which the rod is ready for it. */
function leadingMoves(aim: Aim, draft: Draft, rod: Rod) {
  const { course: { moves, main, mainFormulas }, request: { move } } = aim
  const { strokes, misses } = draft
  const { place, digitsQuantity, d, left } = rod
  // In few strokes only a 0 of the first number may be ready for the formula, or a digit that it takes back.
  const scarce = misses >= (move ? freeDrafts : strictDrafts)
  const values = movesOn(moves[d]!, scarce ? { ...rod, previous: 0 } : rod, undefined, mainFormulas.excludedFormulas)
  if (scarce && !strokes.length && place)
    values.unshift(0)

  const showing = strokes.length >= countsFrom(aim, draft) ? values.filter(value => appears(mainFormulas, value, d, left)) : []
  if (showing.length)
    return showing
  const carriedInto = place < digitsQuantity - 1 ? mainFormulas.preNumbers?.[0] : undefined
  return values.filter((value) => {
    const next = (d + value + 10) % 10
    return carriedInto === undefined ? main[next] : next === carriedInto
  })
}

/** Leans towards the practised formula, then towards other formulas, then takes any move. */
function favoured({ course, request: { otherFormulas = 0.3 } }: Aim, { plan, strokes }: Draft, { place, digitsQuantity, symb, d }: Rod): FormulaInput {
  let entry = course.moves[d]!
  for (const rank of course.ranks) {
    const harder = rank[d]
    if (harder && valuesOf(harder, symb).length) {
      entry = harder
      if (draw() < otherFormulas)
        break
    }
  }
  const own = course.main[d]
  if (own && strokes.length && valuesOf(own, symb).length && draw() < 0.9)
    return own
  // A subtraction that works on 0 offers nothing to add, which leaves a 0 on this rod to borrow on later.
  if (own && !strokes.length && place) {
    const chance = (digitsQuantity === 2 ? 1 : 0.2) * (plan.length < 3 ? 1 : 0.3)
    const entries = course.mainFormulas.inputF.length
    if (draw() < (entries >= 2 ? chance / (entries + 5) : chance))
      return own
  }
  return entry
}
