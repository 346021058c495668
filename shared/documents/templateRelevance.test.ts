import { expect, it } from 'vitest'
import { byRelevance, templateRelevance } from './templateRelevance'

it.each([
  ['signature', { name: 'Quote' }, 1],
  ['contract', { name: 'Quote agreement' }, 0],
  ['contract', { industry_tags: ['TERMS'] }, 2],
  ['contract', { name: 'Letter', description: null }, 1],
  ['quote', { name: 'Price list', industry_tags: ['nda'] }, 0],
  ['quote', { category: 'Pricing' }, 2],
] as const)('for a %s rates %o', (kind, template, fit) => {
  expect(templateRelevance(kind, template)).toBe(fit)
})

it('puts what fits first, and the rest apart', () => {
  const names = ['Letter', 'Quote', 'Contract']
  expect(byRelevance('contract', names, (name) => ({ name }))).toEqual({
    fitting: ['Contract', 'Letter'],
    others: ['Quote'],
  })
})
