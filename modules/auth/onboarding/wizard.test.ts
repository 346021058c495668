/*
 * Checks when a wizard step may be left and how facts found about a brand are merged into what was
 * typed. Both tests start from the same filled-in data, so a case shows only the field that
 * decides it.
 */
import { expect, it } from 'vitest'
import { applyExtractedBrandFacts, emptyWizard, isWizardStepComplete } from './wizard'

/**
 * This alone completes step 0. nameAvailable is left undefined, and only an explicit false counts
 * as taken.
 */
const named = { ...emptyWizard, workspaceName: 'Vik Ceramics', country: 'NO' }

it.each([
  [0, named, true],
  [0, { ...named, workspaceName: '  ' }, false],
  [0, { ...named, country: '' }, false],
  [0, { ...named, nameAvailable: false }, false],
  [0, { ...named, workspaceName: 'Zorvex', brandOwnershipClaim: true }, false],
  [0, { ...named, workspaceName: 'IKEA' }, false],
  [0, { ...named, workspaceName: 'IKEA', brandOwnershipClaim: true }, true],
  [1, named, false],
  [1, { ...named, brandingSkipped: true }, true],
  [1, { ...named, logoUrl: '/logos/black.png' }, true],
  [1, { ...named, primaryColor: '#33483f' }, true],
  [2, named, false],
  [2, { ...named, bringOwnTemplates: true }, true],
  [3, named, true],
])('lets step %i go with %o: %s', (step, data, isComplete) => {
  expect(isWizardStepComplete(step, data)).toBe(isComplete)
})

// A phone of one space counts as blank and is filled, while the typed workspace name stays
// although 'Other' was found.
it('takes found facts for blank fields, and found colours always', () => {
  const typed = { ...named, businessPhone: ' ', hasNoWebsite: true, primaryColor: '#000000' }
  const facts = { companyName: 'Other', phone: '+47 22', website: 'https://vik.example', primaryColor: '#33483f' }
  expect(applyExtractedBrandFacts(typed, facts)).toEqual({
    ...typed,
    businessPhone: '+47 22',
    websiteUrl: 'https://vik.example',
    hasNoWebsite: false,
    primaryColor: '#33483f',
  })
  // With nothing to fill, the very same object must come back, hence toBe and not toEqual.
  expect(applyExtractedBrandFacts(typed, { companyName: 'Other' })).toBe(typed)
})
