import { expect, it } from 'vitest'
import { callFunction, newTeam } from '~/tools/testPeople'
import { improvementPrompt, termsOfAward } from './documents/arrangementForm'
import { withCompany } from './documents/companyValues'

const company = { entity_name: 'Kiln & Co', legal_name: 'Kiln AS', address: { city: 'Oslo', country: 'Norway' } }

it('takes over what the law of a country grants, and says where it knows nothing', async () => {
  const { owner } = (await newTeam('owner')).people
  const ask = (jurisdiction: string) => callFunction(owner.client, 'leave-regulations', { jurisdiction })
  const { awards } = (await ask('Singapore')) as { awards: Parameters<typeof termsOfAward>[0][] }
  expect(awards[0] && termsOfAward(awards[0])).toMatchObject({ maternity_leave_days: 112, annual_leave_days: 7 })
  expect(await ask('Atlantis')).toMatchObject({ awards: [], error: expect.stringContaining('no rules') })
})

it('writes plain documents for a company without an AI provider, and improves none', async () => {
  const { owner } = (await newTeam('owner')).people
  const write = (types: string[], language = 'en') =>
    callFunction(owner.client, 'generate-arrangement', { types, prompt: 'Tea is <free>', language, entity: company })
  const { arrangements, isPlain } = (await write(['employment_contract', 'conduct'])) as {
    arrangements: { type: string; content: string }[]
    isPlain: boolean
  }
  expect(isPlain).toBe(true)
  expect(arrangements.map(({ type }) => type)).toEqual(['employment_contract', 'conduct'])
  expect(arrangements[0]?.content).toContain('Kiln AS')
  expect(arrangements[0]?.content).toContain('{{employee_name}}')
  expect(arrangements[0]?.content).toContain('Tea is &lt;free&gt;')
  const own = (await write(['employment_contract'], 'no')) as { arrangements: { content: string }[] }
  expect(own.arrangements[0]?.content).toMatch(/^<h1>Arbeidsavtale<\/h1>[^]*\{\{employee_name\}\}/)
  expect(await write(['enhance'])).toMatchObject({
    arrangements: [],
    error: expect.stringContaining('AI is not available'),
  })
})

it('fills what is known of a company, and leaves gaps for the person', () => {
  const stored = { ...company, registration_number: null, tax_id: '123', jurisdiction: null }
  expect(
    withCompany('<p>{{company_address}}, {{ company_registration_number }}, {{employee_name}}</p>', stored, null),
  ).toBe('<p>Oslo, Norway, 123, {{employee_name}}</p>')
  expect(improvementPrompt(' ', '<p>Hi</p>')).toMatch(/^Improve/)
  expect(improvementPrompt('Shorter ', '<p>Hi</p>')).toMatch(/^User request: Shorter\n\nImprove/)
})
