import { expect, it } from 'vitest'
import { markBlocks, unmarkBlocks } from '~/shared/builder/blockMarks'
import { documentTypeKeys } from '~/shared/documents/documentTypes'
import type { DocumentRecords } from '~/shared/documents/documentValues'
import { templateSets, templateOf } from '~/shared/documents/templateSets'
import { sourceOf } from '~/shared/documents/documentSource'
import { hideFields, showFields } from './shownFields'

const records: DocumentRecords = {
  type: 'invoice',
  branding: { logo_url: 'https://halden.example/logo.png' },
  customer: { name: 'Nordhem Living' },
  document: { title: 'Spring order', due_date: '2026-05-14' },
  items: [
    { name: 'Espresso cup', quantity: 2, unit_price: 50 },
    { name: 'Teapot', quantity: 1, unit_price: 90 },
  ],
  money: { total: 190 },
  currency: 'EUR',
  today: '2026-05-01',
}
const show = (markup: string) => {
  const page = document.createElement('div')
  page.innerHTML = showFields(markBlocks(markup), records)
  return page
}

it('shows the words of a document in place of fields, and names a field that the document lacks', () => {
  const page = show(
    '<h1>{{document.title}} for {{contact.full_name}}</h1><table><tbody>{{#items}}<tr><td>{{name}}</td></tr>{{/items}}</tbody></table><p>{{document.valid_until}}</p>',
  )
  expect(page.querySelector('h1')?.textContent).toBe('Spring order for Nordhem Living')
  expect(page.querySelector('tr:not(.block-mark)')?.textContent).toBe('Espresso cup')
  expect(page.querySelector('p')?.textContent).toBe('Valid until')
  expect(page.querySelector('h1 span')?.getAttribute('title')).toBe('Title')
})

it('shows the logo itself, and asks for no address with braces', () => {
  const picture = show('<img class="logo" src="{{brand.logo_url}}" alt="">').querySelector('img')
  expect(picture?.getAttribute('src')).toBe('https://halden.example/logo.png')
})

it.each(documentTypeKeys)('gives back the template of a %s as it was', (type) => {
  const { text } = sourceOf(templateOf(templateSets[0]!, type).html)
  const plain = document.createElement('template')
  plain.innerHTML = markBlocks(text)
  expect(unmarkBlocks(hideFields(showFields(markBlocks(text), records)))).toBe(unmarkBlocks(plain.innerHTML))
})
