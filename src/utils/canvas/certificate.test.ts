import { expect, it, vi } from 'vitest'
import { createCertificatePainter, getCertificateCharacters } from './certificate'

vi.mock('@/style/fonts', () => ({ fontsAdded: undefined }))

it('uses the description and conclusion of a certificate, or the standard texts if `useCustom` is false', () => {
  const certificate = { name: '', title: '速算小明星', description: '在比赛中获得', conclusion: '继续努力', institutionsName: '小算珠', date: '' }
  expect(getCertificateCharacters(certificate)).toContain('速算小明星在比赛中获得继续努力')
  expect(getCertificateCharacters({ ...certificate, useCustom: false })).toContain('速算小明星在小算珠荣获特颁此证')
})

it('draws a certificate in grey until the child has earned it', async () => {
  vi.stubGlobal('Image', class { decode = async () => {} })
  vi.stubGlobal('document', { fonts: { load: async () => [] } })
  const certificate = { name: '林小满', title: '速算小明星', description: '', conclusion: '', institutionsName: '小算珠', date: '2026-12-24' }
  const drawPixel = async (isEarned: boolean) => {
    const data = Uint8Array.of(30, 60, 90)
    const paint = await createCertificatePainter(certificate, isEarned)
    paint({ canvas: {}, drawImage() {}, fillText() {}, measureText: () => ({ width: 100 }), getImageData: () => ({ data }), putImageData() {} } as unknown as CanvasRenderingContext2D)
    return [...data]
  }
  expect(await drawPixel(true)).toEqual([30, 60, 90])
  expect(await drawPixel(false)).toEqual([60, 60, 60])
})
