/*
 * Checks the path from the text of a calculation to bead moves: the text is parsed and split into
 * operands, and each operand is planned on the digits that the earlier ones left on the rods.
 * Tables fix exact moves, final digits and rejected texts, while random calculations compare the
 * rods with ordinary arithmetic. The last table covers the choice of animation and fingers for one
 * change of digit.
 */
import type { Fingering } from './beadMoves'
import { expect, it } from 'vitest'
import { createSeededRandom } from '../random'
import { convertToAbacusOperands, demonstrationRodCount } from './abacusOperands'
import { planBeadMoves } from './beadMoves'
import { parseCalculation } from './calculation'
import { getFingerMovement } from './fingerMovement'

/**
 * Plans a calculation and returns the moves of each operand as text: `7:1L` sets rod 7 to 1 with the left hand, and `&`
 * joins moves that are made at the same time.
 */
function planAsText(text: string, fingering: Fingering = '1', order: 'frontMulti' | 'lastMulti' = 'frontMulti') {
  const rods = Array.from<number>({ length: demonstrationRodCount }).fill(0)
  // planBeadMoves returns all steps of an operand before the first one is applied, so changing the
  // rods here doesn't disturb its plan, and the next operand starts from the updated digits.
  const passes = convertToAbacusOperands(parseCalculation(text), order).map(operand => planBeadMoves(rods, operand, fingering).map((step) => {
    expect(new Set(step.map(move => move.rod)).size).toBe(step.length)
    return step.map(({ rod, num, hand }) => {
      // Every move must change its rod, so a plan with a needless move fails even if the final
      // digits are right.
      expect(rods[rod]).not.toBe(num)
      rods[rod] = num
      return `${rod}:${num}${hand === 'left' ? 'L' : 'R'}`
    }).sort().join('&')
  }).join(' '))
  return { passes, rods: rods.join('') }
}

// Rod 8 holds the units. In 15+17 rod 7 goes from 1 to 2 for the tens, then 5+7 leaves 2 on rod 8
// and carries, so rod 7 moves again to 3.
it.each<[string, Fingering, string[]]>([
  ['15+17', '1', ['7:1L&8:5R', '7:2L 7:3L&8:2R']],
  ['15+17', '2', ['7:1R 8:5R', '7:2R 7:3L&8:2R']],
  ['15+17', '3', ['7:1R 8:5R', '7:2R 7:3L&8:2R']],
  ['95+7', '1', ['7:9L&8:5R', '8:2R 6:1L&7:0R']],
  ['95+7', '4', ['7:9L&8:5R', '6:1L&7:0R 8:2R']],
  ['995+7', '1', ['6:9L&7:9R 8:5R', '8:2R 7:0R 5:1L&6:0R']],
  ['995+7', '4', ['6:9L&7:9R 8:5R', '5:1L&6:0R 7:0R 8:2R']],
  ['1000-7', '1', ['5:1R', '5:0L&6:9R 7:9R 8:3R']],
  ['1000-7', '4', ['5:1L', '8:3R 7:9R 5:0L&6:9R']],
  ['12+30', '1', ['7:1L&8:2R', '7:4R']],
  ['12+30', '4', ['7:1L&8:2R', '7:4L']],
  ['19+81', '1', ['7:1L&8:9R', '7:9L 8:0R 6:1L&7:0R']],
  ['1234+5678', '1', ['5:1L&6:2R 7:3L&8:4R', '5:6L&6:8R 6:9L&7:0R 7:1L&8:2R']],
  ['7', '1', ['8:7R']],
])('plans the moves for %s with fingering %s', (text, fingering, passes) => expect(planAsText(text, fingering).passes).toEqual(passes))

// The first number follows the second: 20 isn't marked before +30, but it is before -10.
it.each([
  ['20+30-10', [false, false, true]],
  ['20-10', [true, true]],
  ['30', [true]],
])('ignores added round numbers in %s, but marks subtracted and single ones', (text, isRoundNumber) => {
  expect(convertToAbacusOperands(parseCalculation(text), 'frontMulti', true).map(operand => operand.isRoundNumber)).toEqual(isRoundNumber)
})

// Products with frontMulti start at the left, those with lastMulti end on the last rod. A quotient
// shares the rods with the remainder: for 10÷3 the dividend is set as 1000, which leaves 333 on
// rods 1 to 3 and the remainder 1 on rod 5.
it.each([
  ['12x3', 'frontMulti', '03600000000'],
  ['12x3', 'lastMulti', '00000000036'],
  ['1.5x1.5', 'frontMulti', '02250000000'],
  ['0.5x3', 'frontMulti', '01500000000'],
  ['84÷4', 'frontMulti', '21000000000'],
  ['10÷4', 'frontMulti', '02500000000'],
  ['10÷3', 'frontMulti', '03330100000'],
  ['0.58÷0.29', 'frontMulti', '20000000000'],
] as const)('plans %s with %s so that the rods finally show %s', (text, order, rods) => expect(planAsText(text, '1', order).rods).toBe(rods))

it('adds every digit of a quotient with the right hand', () => {
  // Pass 0 sets the dividend. After it, odd passes add a quotient digit and even ones subtract the
  // partial product.
  for (const fingering of ['1', '2', '3', '4'] as const)
    expect(planAsText('84÷4', fingering).passes.filter((_, pass) => pass % 2)).toEqual(['0:2R', '1:1R'])
})

// A part of the message is enough for toThrow. 5-8+10 fails at the running total -3 although it
// ends at 7, and 0.0005x0.000200 because its factors have 5+7 digits, zeros included, for eleven
// rods.
it.each([
  ['', '请正确输入'],
  ['x5', '请正确输入'],
  ['12+', '请正确输入'],
  ['1.2.3', '请正确输入'],
  ['2+3x4', '请正确输入'],
  ['2x3x4', '请正确输入'],
  ['1.005+1.005', '请正确输入'],
  ['999999999+1', '请正确输入'],
  ['5÷0', '请正确输入'],
  ['5-8+10', '小于0'],
  ['-5+3', '小于0'],
  ['99999x99999', '乘算超过'],
  ['1234567.89x12.3', '乘算超过'],
  ['0.0005x0.000200', '乘算超过'],
  ['12345678÷3', '除算超过'],
  ['1÷1000', '商小于'],
  ['0.00001÷0.02', '商小于'],
])('rejects %j with the message "%s"', (text, message) => expect(() => planAsText(text)).toThrow(message))

// With binary floating point 0.3-0.1-0.2 would end just below 0, and 1.1x1.1 would get too many
// decimals.
it.each(['0.3-0.1-0.2', '0.6-0.2-0.4', '1.1x1.1', '2.3x1.7', '123456.78x12.3', '1,234+1'])('accepts %s', text => expect(() => parseCalculation(text)).not.toThrow())

it('shows the correct result after random calculations in all fingerings', () => {
  const random = createSeededRandom(7)
  const randomNumber = (maxDigits: number) => Math.floor(random() * 10 ** Math.ceil(random() * maxDigits))
  for (let round = 0; round < 400; round++) {
    const fingering = String(1 + round % 4) as Fingering
    // Terms are whole hundredths, so the total stays an exact integer whose last two digits belong
    // on the two decimal rods.
    const terms = [10, 10, 9, 8, 7, 3].map(randomNumber)
    let total = 0
    const text = terms.map((term, index) => {
      // Subtracts only what the total can cover, because a negative running total is rejected.
      const sign = index && term <= total && random() < 0.5 ? -1 : 1
      total += sign * term
      return `${index ? (sign < 0 ? '-' : '+') : ''}${term / 100}`
    }).join('')
    expect(planAsText(text, fingering).rods, text).toBe(String(total).padStart(demonstrationRodCount, '0'))

    const [a, b] = [1 + randomNumber(4), 1 + randomNumber(4)]
    const product = planAsText(`${a}x${b}`, fingering, 'lastMulti').rods
    expect(product, `${a}x${b}`).toBe(String(a * b).padStart(demonstrationRodCount, '0'))
    const quotient = Math.floor(a * 100 / b)
    // A quotient below 0.01 is refused, so it is skipped. Otherwise the digits are searched for
    // without final zeros, because their position depends on the divisor's length and a remainder
    // can follow.
    if (quotient)
      expect(planAsText(`${a}÷${b}`, fingering).rods, `${a}÷${b}`).toContain(String(quotient).replace(/0+$/, ''))
  }
})

// Columns: animation, changes of digit (`93` = from 9 to 3), fingers of the right hand, fingers of the left hand in
// fingering 4, fingers in fingering 3 if they differ.
it.each([
  ['fen04', '93', 'thumbfore', 'foremiddle'],
  ['fen034', '92 82', 'thumbfore', 'foremiddle'],
  ['fen0234', '91 81 71', 'thumbfore', 'foremiddle'],
  ['fen01234', '90 80 70 60', 'thumbfore', 'foremiddle'],
  ['he01', '06', 'thumbfore', 'foremiddle'],
  ['he012', '07 17', 'thumbfore', 'foremiddle'],
  ['he0123', '08 18 28', 'thumbfore', 'foremiddle'],
  ['he01234', '09 19 29 39', 'thumbfore', 'foremiddle'],
  ['qishang01', '51', 'thumbfore', 'foremiddle'],
  ['qishang012', '52 62', 'thumbfore', 'foremiddle'],
  ['qishang0123', '53 63 73', 'thumbfore', 'foremiddle'],
  ['qishang01234', '54 64 74 84', 'thumbfore', 'foremiddle'],
  ['qixia01234', '45 35 25 15', 'thumbfore', 'foremiddle'],
  ['qixia0234', '46 36 26', 'thumbfore', 'foremiddle'],
  ['qixia034', '47 37', 'thumbfore', 'foremiddle'],
  ['qixia04', '48', 'thumbfore', 'foremiddle'],
  ['shang1234', '04 14 24 34 59 69 79 89', 'thumb', 'fore'],
  ['shang123', '03 13 23 58 68 78', 'thumb', 'fore'],
  ['shang12', '02 12 57 67', 'thumb', 'fore'],
  ['shang1', '01 56', 'thumb', 'fore'],
  ['shang0', '50 61 72 83 94', 'fore', 'middle'],
  ['xia0', '05 16 27 38 49', 'fore', 'middle'],
  ['xia1234', '40 30 20 10 95 85 75 65', 'fore', 'fore', 'thumb'],
  ['xia234', '41 96 31 86 21 76', 'fore', 'fore', 'thumb'],
  ['xia34', '42 32 97 87', 'fore', 'fore', 'thumb'],
  ['xia4', '43 98', 'fore', 'fore', 'thumb'],
])('chooses the animation %s for the digit changes %s', (action, pairs, right, left, third = right) => {
  // The table lists each of the 90 possible changes between two different digits once.
  for (const [from, to] of pairs.split(' ').map(pair => Array.from(pair, Number) as [number, number])) {
    expect(getFingerMovement(from, to, 'right', '1')).toEqual({ action, method: right })
    expect(getFingerMovement(from, to, 'left', '2')).toEqual({ action, method: right })
    expect(getFingerMovement(from, to, 'right', '4')).toEqual({ action, method: right })
    expect(getFingerMovement(from, to, 'left', '4')).toEqual({ action, method: left })
    expect(getFingerMovement(from, to, 'left', '3')).toEqual({ action, method: third })
  }
})
