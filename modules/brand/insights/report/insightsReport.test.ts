import { readFile } from 'node:fs/promises'
import { expect, it } from 'vitest'
import { supplyPromiseFactory } from '~/packages/core/boot/supplyPromiseFactory'
import { writeInsightsReport } from './insightsReport'

it('writes the sentence, the figures and whole tables with names of all scripts, and numbers its pages', async () => {
  const readFromDisk = async (path: string) => new Uint8Array(await readFile(`app/public${path}`))
  const columns = [{ title: 'Person', share: 3 }, { title: 'Total' }]
  const names = ['前田 愛子', 'Παναγιώτα', 'Łukasz']
  const rows = Array.from({ length: 60 }, (_, index) => [names[index % names.length]!, String(index)])
  const bytes = await writeInsightsReport(
    {
      branding: {},
      company: { legal_name: 'Halden' },
      title: 'Insights',
      language: 'en',
      subtitle: 'May 1 – May 30',
      sentence: 'What you made here in the last 30 days is worth about €6,300',
      figures: [{ label: 'Saved', value: '€6,300', note: '+18.3%' }],
      // One that could not be drawn is left out.
      charts: [null],
      tables: [
        { title: 'People', columns, rows, empty: '' },
        { title: 'Brand files', columns, rows: [], empty: 'None in this period' },
      ],
      footer: 'Halden · Insights',
      pageOf: 'Page {{page}} of {{total}}',
    },
    readFromDisk,
  )
  supplyPromiseFactory()
  const { getDocument } = await import('pdfjs-dist/legacy/build/pdf.mjs')
  const file = await getDocument({ data: bytes }).promise
  const pages = await Promise.all(
    Array.from({ length: file.numPages }, async (_, index) => {
      const { items } = await (await file.getPage(index + 1)).getTextContent()
      return items.map((item) => ('str' in item ? item.str : '')).join('')
    }),
  )
  expect(pages.length).toBeGreaterThan(1)
  expect(pages.every((text, index) => text.includes(`Page ${index + 1} of ${pages.length}`))).toBe(true)
  for (const text of ['worth about €6,300', '+18.3%', ...names]) expect(pages[0]).toContain(text)
  expect(pages.at(-1)).toContain('None in this period')
})
