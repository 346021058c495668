import { expect, it } from 'vitest'
import { emptyProfile } from '~/modules/knowledge/services/profile/brainFiles'
import type { LegalEntity } from '~/shared/companies/companies'
import { factsOf, firstForm, newFacts } from './form'

it('has the law of where the company is registered govern its papers, not that of its address', () => {
  const address = { country: 'NO', city: 'Oslo' }
  const company = { legal_name: 'Fjord Bakery AB', jurisdiction: 'Sweden', address } as unknown
  const known = { ...emptyProfile, email: 'hei@fjord.example' }
  const form = firstForm({ company: company as LegalEntity, profile: known })
  expect(form.email).toBe('hei@fjord.example')
  expect(form.isoCountry).toBe('NO')
  expect(factsOf(form, emptyProfile).facts.country).toBe('Sweden')
  expect(factsOf({ ...form, jurisdiction: '' }, emptyProfile).facts.country).toBe('Norway')
})

it('tells the business profile what it does not know yet, and changes nothing there', () => {
  const known = { ...emptyProfile, industry: 'Bakery' }
  const form = {
    ...firstForm({ profile: known }),
    businessType: 'Bread',
    serviceModel: 'Rye, buns',
    customerType: 'Cafés',
  }
  expect(newFacts(form, known)).toEqual({ services_offered: ['Rye', 'buns'], customer_type: 'Cafés' })
})
