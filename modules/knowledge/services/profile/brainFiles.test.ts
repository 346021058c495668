import { expect, it } from 'vitest'
import {
  blocksOf,
  brainFileNames,
  emptyProfile,
  parseBrainProfile,
  profileLines,
  scoreBrainCompleteness,
} from './brainFiles'
import { readFact } from './factText'

const known = {
  ...emptyProfile,
  company_name: 'Halden Ceramics',
  country: 'United Kingdom',
  iso_country: 'GB',
  customer_type: 'businesses',
  business_description: 'Stoneware,\nfired by hand',
  services_offered: ['Workshops', 'Glazing, to order'],
  formal_level: 7,
  compliance_frameworks: ['gdpr'],
  markets_served: ['Norway', 'Sweden'],
}
const prefixes: Record<string, string> = { heading1: '# ', bullet_list: '- ' }
const contentsOf = (profile: typeof known) =>
  Object.fromEntries(
    brainFileNames.map((file) => [
      file,
      blocksOf(file, profile)
        .map(({ block_type, content }) => (prefixes[block_type] ?? '') + content.text)
        .join('\n'),
    ]),
  )

it('reads back what it has written', () => {
  expect(parseBrainProfile(contentsOf(known))).toEqual({ ...known, business_description: 'Stoneware, fired by hand' })
  expect(parseBrainProfile({})).toEqual(emptyProfile)
})

it.each([
  ['Country: Spain', { country: 'Spain', iso_country: '' }],
  ['Country: Norway (no)', { country: 'Norway (no)', iso_country: '' }],
  ['- **Company name:** Havn', { company_name: 'Havn' }],
])('reads a file that somebody else wrote: %s', (line, read) => {
  expect(parseBrainProfile({ 'Business-Profile': line })).toMatchObject(read)
})

it('counts what matters most first', () => {
  const { overallPercent, missingFields } = scoreBrainCompleteness(known)
  expect(overallPercent).toBeGreaterThan(40)
  expect(missingFields.slice(0, 2).map(({ field }) => field)).toEqual(['industry', 'pricing_model'])
  expect(scoreBrainCompleteness(emptyProfile).overallPercent).toBe(0)
})

it('tells what people have written below from the profile', () => {
  const lines = [
    '# Services Pricing',
    'Services Offered:',
    '- Workshops',
    '- Repairs',
    'We began in a barn',
    '- in 1998',
  ]
  expect(profileLines('Services-Pricing', lines)).toEqual([true, true, true, true, false, false])
  expect(parseBrainProfile({ 'Services-Pricing': lines.join('\n') }).services_offered).toEqual(['Workshops', 'Repairs'])
})

it.each([
  ['country', 'Norge', { country: 'Norway', iso_country: 'NO' }],
  ['country', 'Atlantis', { country: 'Atlantis', iso_country: '' }],
  [
    'compliance_frameworks',
    'GDPR, ISO 27001, House rules',
    { compliance_frameworks: ['gdpr', 'iso27001', 'House rules'] },
  ],
  ['services_offered', 'Plates, bowls and cups; Repairs;', { services_offered: ['Plates, bowls and cups', 'Repairs'] }],
] as const)('keeps a corrected %s in the form of the files: %s', (field, typed, fact) => {
  expect(readFact(field, typed)).toEqual(fact)
})
