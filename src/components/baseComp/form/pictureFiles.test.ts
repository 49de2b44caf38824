import { expect, it } from 'vitest'
import { dataURLtoFile, isMediaSupportFormat } from './pictureFiles'

it('accepts png, jpg and jpeg after the last dot of a file name, in upper or lower case', () => {
  const names = ['a.png', 'A.JPG', 'my.cat.jpeg', 'png', 'a.png.gif', 'a.webp', 'a.heic', 'a.', '']
  expect(names.filter(isMediaSupportFormat)).toEqual(['a.png', 'A.JPG', 'my.cat.jpeg', 'png'])
})

it('converts a data URL to a file with the same bytes', async () => {
  const file = dataURLtoFile('data:image/jpeg;base64,/9j/AA==', 'unknown.jpg')
  expect([file.name, file.type]).toEqual(['unknown.jpg', 'image/jpeg'])
  expect([...new Uint8Array(await file.arrayBuffer())]).toEqual([0xFF, 0xD8, 0xFF, 0x00])
  expect(() => dataURLtoFile('data:image/jpeg;base64,***', 'unknown.jpg')).toThrow()
})
