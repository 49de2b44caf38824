/*
 * Covers the limit for padding: six characters gain three spaces in front, seven characters gain
 * none.
 */
import { expect, it } from 'vitest'
import { templateCertificate } from './template'

it('moves a short name of an institution towards the middle of its line', () => {
  const written = (unit: string) => templateCertificate({ id: 1, title: '', description: '', conclusion: '' }, unit).institutionsName
  expect(written('珠心算培训部')).toBe('   珠心算培训部')
  expect(written('珠心算培训学校')).toBe('珠心算培训学校')
})
