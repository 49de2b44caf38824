/*
 * Tests both sides of the length limit: a name of six characters gets three leading spaces, one of
 * seven stays unchanged.
 */
import { expect, it } from 'vitest'
import { createCertificatePreview } from './certificatePreview'

it('adds spaces before a short name of an institution, so that the name is nearer to the middle', () => {
  const getInstitutionText = (institution: string) => createCertificatePreview({ id: 1, title: '', description: '', conclusion: '' }, institution).institutionsName
  expect(getInstitutionText('珠心算培训部')).toBe('   珠心算培训部')
  expect(getInstitutionText('珠心算培训学校')).toBe('珠心算培训学校')
})
