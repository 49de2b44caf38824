import { expect, it } from 'vitest'
import { checkOf, qrSquares } from './qrcode'

it('protects its bytes as the standard asks', () => {
  // The worked example that every description of the code gives: "HELLO WORLD" in version 1.
  expect(checkOf([32, 91, 11, 120, 209, 114, 220, 77, 67, 64, 236, 17, 236, 17, 236, 17], 10))
    .toEqual([196, 35, 39, 119, 235, 215, 231, 226, 93, 23])
})

it('draws a short address and refuses a long one', () => {
  const squares = qrSquares('http://localhost:4300/student/')!
  expect(squares.map(row => row.length)).toEqual(Array.from<number>({ length: 29 }).fill(29))
  expect(squares[0]!.slice(0, 8)).toEqual([...'11111110'].map(bit => bit === '1'))
  expect(qrSquares(`http://${'long.'.repeat(10)}example/student/`)).toBeNull()
})
