import { expect, it } from 'vitest'
import { emptyProfile } from '~/modules/knowledge/services/profile/brainFiles'
import { withCompanyFacts } from './companyFacts'

const company = { legal_name: 'Fjord Bakery AS', industry: 'Bakery', country: 'NO', phone: '+47 22', website: '' }

it('takes what the settings say of the company, where the profile itself says nothing', () => {
  const facts = { industry: 'Bakery', country: 'Norway', iso_country: 'NO', phone: '+47 22' }
  expect(withCompanyFacts(emptyProfile, company, 'Fjord')).toEqual({
    ...emptyProfile,
    ...facts,
    company_name: 'Fjord Bakery AS',
  })
  const own = { ...emptyProfile, company_name: 'Fjord', country: 'Sweden', iso_country: 'SE' }
  expect(withCompanyFacts(own, company)).toEqual({ ...own, industry: 'Bakery', phone: '+47 22' })
  expect(withCompanyFacts(emptyProfile, undefined, 'Fjord').company_name).toBe('Fjord')
})
