import { expect, it } from 'vitest'
import { applyWebsiteFillValues, collectWebsiteFields } from '~/modules/websites/templates/websiteFields'
import { runWebsiteDataMerge } from './dataMerge'
import { detectPlaceholderCandidate } from './placeholders'

it.each([
  ['hello@halden.example', 'email'],
  ['Call us: +47 22 00 11 22', 'phone'],
  ['Ovnsgata 4, 0556 Oslo', 'address'],
  ['€ 24.50', 'price'],
  ['Ingrid Solberg', 'name'],
  ['We throw every cup by hand', undefined],
  ['Welcome to {{brand.name}}', undefined],
  ['A'.repeat(100_000), undefined],
])('takes “%s” for %s', (words, tag) => expect(detectPlaceholderCandidate(words)?.tag).toBe(tag))

const templateRoot = '<h1 data-ph="name">Shop</h1><img data-ph="picture" src="/images/a.png"><p>Open daily</p>'
const mapping = { name: 'Shop', picture: 'Photo' }
const rows = (count: number) =>
  Array.from({ length: count }, (_, at) => ({ Shop: `Shop ${at + 1}`, Photo: 'https://halden.example/a.png' }))

it('makes a page for each row, and names the faulty one', async () => {
  const dataRows = rows(3).with(1, { Shop: 'Havn', Photo: 'no picture' })
  const { pages, failures, stats } = await runWebsiteDataMerge({ templateRoot, mapping, dataRows })
  expect(pages.map(({ name }) => name)).toEqual(['Variation 1', 'Variation 3'])
  expect(pages[1]?.component).toBe(
    '<h1 data-ph="name">Shop 3</h1><img data-ph="picture" src="https://halden.example/a.png"><p>Open daily</p>',
  )
  expect(failures).toEqual([
    { row: 2, name: 'Havn', reason: expect.objectContaining({ values: { column: 'Photo', value: 'no picture' } }) },
  ])
  expect(stats).toMatchObject({ total: 3, succeeded: 2, failed: 1 })
})

it('fills text as text, whatever signs it holds', async () => {
  const dataRows = [{ Shop: '<script>alert(1)</script>', Photo: '/a.png' }]
  const { pages } = await runWebsiteDataMerge({ templateRoot, mapping, dataRows, nameTemplate: 'At {{Shop}}' })
  expect(pages[0]?.component).toContain('&lt;script&gt;')
  await expect(runWebsiteDataMerge({ templateRoot, mapping, dataRows: rows(10_001) })).rejects.toThrow('10001 pages')
})

it('fills the marked parts of a page, and lets nothing in that runs', () => {
  expect(collectWebsiteFields(templateRoot).map(({ key, label, type }) => [key, label, type])).toEqual([
    ['name', 'Name', 'text'],
    ['picture', 'Picture', 'image'],
  ])
  const page = `<main>${templateRoot}<p>In {{town}}</p></main>`
  const elementPlaceholders = {
    name: { text: '<img src=x onerror=alert(1)>' },
    picture: { imageSrc: 'javascript:alert(1)' },
  }
  const refused = applyWebsiteFillValues(page, { elementPlaceholders, tagVariables: {} })
  expect(refused.changed).toBe(1)
  expect(refused.html).toContain(templateRoot.replace('>Shop<', '>&lt;img src=x onerror=alert(1)&gt;<'))
  const tagVariables = { name: 'Havn', picture: '/images/b.png', town: 'Oslo' }
  expect(applyWebsiteFillValues(page, { elementPlaceholders: {}, tagVariables }).html).toContain(
    '<h1 data-ph="name">Havn</h1><img data-ph="picture" src="/images/b.png"><p>Open daily</p><p>In Oslo</p>',
  )
})
