import { expect, it } from 'vitest'
import { acceptedFacts, compareCrawlWithWorkspace, consistencyWarnings } from './prefill'

it('tells what the website adds from what it says otherwise', () => {
  const crawl = { companyName: 'Halden  Ceramics', industry: 'Pottery', servicesList: ['Workshops', 'Glazing'] }
  const { conflicts, extractions } = compareCrawlWithWorkspace(crawl, {
    company_name: 'halden ceramics',
    industry: 'Retail',
  })
  expect(conflicts).toMatchObject([{ field: 'industry', value: 'Pottery', workspaceValue: 'Retail' }])
  expect(acceptedFacts(extractions)).toEqual({ services_offered: ['Workshops', 'Glazing'] })
})

it.each([
  ['two countries', { jurisdiction: 'Norway', addressCountry: 'Sverige' }, ['country']],
  ['one country in two languages', { jurisdiction: 'Norge', addressCountry: 'NO' }, []],
  ['two names', { workspaceName: 'Halden', company: 'Havn' }, ['company_name']],
  ['the same name twice', { workspaceName: 'Halden', company: ' halden ' }, []],
  ['a clock on another continent', { jurisdiction: 'Norway', timezone: 'America/New_York' }, ['region']],
  ['a country that nobody knows', { jurisdiction: 'Atlantis', timezone: 'America/New_York', addressCountry: 'NO' }, []],
])('asks where the workspace contradicts itself: %s', (_what, facts, fields) => {
  expect(consistencyWarnings(facts).map(({ field }) => field)).toEqual(fields)
})
