// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { AIGatewayError } from '~/packages/core/ai/gatewayErrors'
import type { DocumentRecords } from '~/shared/documents/documentValues'
import { drawDocument } from '~/shared/documents/drawDocument'
import { readyTemplates } from '~/shared/documents/ready/readyTemplates'
import { sampleRecords } from '~/shared/documents/sampleRecords'
import { readTemplateFile } from './readTemplateFile'
import { changedPassages, lostPlaceholders, mapAiTemplateError } from './templateAi'
import { variableGroups } from './variables'

const records: DocumentRecords = {
  type: 'invoice',
  branding: { logo_url: 'https://halden.example/logo.png' },
  company: {
    legal_name: 'Halden Ceramics AS',
    address_line1: 'Kiln Road 1',
    email: 'hi@halden.example',
    phone: '+47 22',
    registration_number: '900 100 200',
    vat_number: 'NO900100200MVA',
    country: 'NO',
  },
  bank: { bank_iban: 'NO93 8601' },
  customer: { name: 'Nordhem Living', email: 'post@nordhem.example', headquarters: 'Oslo' },
  contact: { full_name: 'Ingrid Solberg', phone: '+47 23' },
  sender: { name: 'Maya Okafor', email: 'maya@halden.example' },
  document: {
    number: '7',
    date: '2026-05-14',
    due_date: '2026-06-13',
    notes: 'Thanks',
    terms: 'Ours',
    payment_terms: '30 days',
  },
  items: [{ name: 'Cup', quantity: 2, unit_price: 4, amount: 8 }],
  money: { subtotal: 8, tax: 2, tax_rate: 25, total: 10 },
  currency: 'EUR',
  today: '2026-05-14',
}
const shown = sampleRecords(records, { type: 'invoice', title: 'Cups' })
const textOf = (html: string) => html.replace(/<style>.*?<\/style>/gs, '')

it('offers only variables that are filled', () => {
  const paths = variableGroups.flatMap(({ variables }) => variables.map(([path]) => path))
  const empty = paths.filter((path) => /<b><\/b>/.test(textOf(drawDocument(shown, `<b>{{${path}}}</b>`))))
  expect(empty).toEqual([])
})

it.each(readyTemplates)('begins with $id, in which everything is filled', ({ type, html }) => {
  const drawn = textOf(drawDocument(sampleRecords(records, { type, title: 'Cups' }), html))
  const page = new DOMParser().parseFromString(drawn, 'text/html').body
  expect(page.textContent).not.toMatch(/[{}]|undefined|null|%%/)
  expect(page.querySelector('img')?.src).toBe('https://halden.example/logo.png')
  const gaps = [...page.querySelectorAll('strong, h1')].filter((part) => !part.textContent?.trim())
  expect(gaps).toEqual([])
})

it.each([
  ['Report.HTML', '<p>Hi</p>', 'html', 'Report', 'Hi'],
  ['terms.txt', 'Pay within <14 days>\nThanks', 'text', 'terms', 'Pay within <14 days>\nThanks'],
])('reads %s as it was written', async (name, content, kind, title, read) => {
  const loaded = await readTemplateFile(new File([content], name))
  expect(loaded).toMatchObject({ kind, name: title })
  expect(new DOMParser().parseFromString(loaded!.html, 'text/html').body.textContent).toBe(read)
})

it('refuses other files', async () => {
  expect(await readTemplateFile(new File(['x'], 'brief.docx'))).toBeUndefined()
})

it('says what an answer has changed, and what it left out', () => {
  const [before, after] = ['<p>Hi {{contact.full_name}}</p><p>Bye</p>', '<p>Hi you</p><p>Bye</p>']
  expect(lostPlaceholders(before, after)).toEqual(['{{contact.full_name}}'])
  expect(changedPassages(before, after)).toEqual([
    { text: 'Hi {{contact.full_name}}', isNew: false },
    { text: 'Hi you', isNew: true },
  ])
})

it.each([
  [new AIGatewayError('x', 401, 'auth_error'), 'Session expired. Please sign in again.'],
  [new AIGatewayError('x', 429, 'rate'), 'Rate limit exceeded. Please wait a moment and try again.'],
  [new AIGatewayError('Request failed', 500, 'server_error'), 'AI request failed (HTTP 500).'],
  [new AIGatewayError('Too long', 413, 'server_error'), 'AI request failed (HTTP 413) — Too long.'],
  ['odd', 'AI request failed. Please try again.'],
])('tells of %s', (error, message) => {
  expect(mapAiTemplateError(error).message).toBe(message)
})
