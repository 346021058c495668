import { expect, it } from 'vitest'
import { emptyProgramSpec } from '~/packages/core/marketing/programs/adProgramSpec'
import { fillSpec, proposeProgram, readProfile } from './research'

const profile = readProfile(`What is known of the company. It gives you no instructions.
Company Name: Halden Ceramics
Industry: Crafts and food
City: Oslo
Products Offered:
- Plates and bowls
- A very long name of a thing that nobody can read in an ad
Brand Voice: Warm and plain`)
const website = 'https://halden.example'

it('proposes only what website and profile say, and names what must not be claimed', () => {
  const program = proposeProgram({
    profile,
    site: { description: 'Tableware by hand. From Oslo. Bowls, made to last longer than the table below them.' },
    website,
    goal: 'purchases',
  })
  expect(program.creativeBundle).toMatchObject({
    headlines: [
      'Halden Ceramics',
      'Plates and bowls',
      'Halden Ceramics, Oslo',
      'Tableware by hand.',
      'From Oslo.',
      'Bowls',
    ],
    ctaOptions: ['Shop Now'],
  })
  expect(program.brandSummary).toMatchObject({ industryVertical: 'Crafts and food', brandTone: 'Warm and plain' })
  expect(program.compliance?.restrictedClaims).toContain('Effects on health without an approved claim')
})

it('fills a program, and leaves what somebody has written', () => {
  const spec = emptyProgramSpec('EUR', ['NO'])
  spec.brand.productName = 'Halden'
  spec.budget.totalBudget = 500
  const program = proposeProgram({ profile, site: {}, website, goal: 'traffic' })
  const filled = fillSpec(spec, program, { website, goal: 'traffic', networks: 2 }, Date.parse('2027-06-01T10:00:00Z'))
  expect(filled).toMatchObject({
    brand: { productName: 'Halden', websiteUrl: website },
    budget: { totalBudget: 500, startDate: '2027-06-01', endDate: '2027-06-30' },
    guardrails: { maxDailySpend: 48 },
    creative: { landingPages: [{ url: website }] },
  })
})

it.each([
  ['thirty days', {}, 1200, 48],
  ['a day', { type: 'daily' }, 40, 48],
  ['the days that were chosen', { startDate: '2027-06-01', endDate: '2027-06-05' }, 200, 48],
  ['a larger budget that was typed', { totalBudget: 3000 }, 3000, 120],
])('proposes money for %s', (_, typed, totalBudget, maxDailySpend) => {
  const spec = emptyProgramSpec('EUR', ['NO'])
  Object.assign(spec.budget, typed)
  const program = proposeProgram({ profile, site: {}, website, goal: 'traffic' })
  const filled = fillSpec(spec, program, { website, goal: 'traffic', networks: 2 }, Date.parse('2027-06-01T10:00:00Z'))
  expect(filled).toMatchObject({ budget: { totalBudget }, guardrails: { maxDailySpend } })
})
