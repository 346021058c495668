import { readFile } from 'node:fs/promises'
import { expect, it } from 'vitest'
import { supplyPromiseFactory } from '~/packages/core/boot/supplyPromiseFactory'
import { createPdf } from './createPdf'
import { drawBrandedPdfHeader } from './drawBrandedPdfHeader'

it('keeps names of all scripts whole, and goes on over pages with the head of the table', async () => {
  const fromDisk = async (path: string) => new Uint8Array(await readFile(`app/public${path}`))
  const pdf = await createPdf({ title: 'People', readFile: fromDisk })
  const company = { legal_name: 'Halden', city: 'Oslo' }
  const top = await drawBrandedPdfHeader(pdf, { branding: {}, company, title: 'People' })
  const names = ['Wrocław', '前田 愛子', 'Αθήνα', 'no glyph: 🦊']
  const rows = Array.from({ length: 90 }, (_, index) => [names[index % 4]!, 'long words '.repeat(index % 9)])
  await pdf.table([{ title: 'Name' }, { title: 'Note', share: 2 }], rows, top)
  supplyPromiseFactory()
  const { getDocument } = await import('pdfjs-dist/legacy/build/pdf.mjs')
  const file = await getDocument({ data: await pdf.save() }).promise
  expect(file.numPages).toBeGreaterThan(2)
  const pages: string[] = []
  for (let number = 1; number <= file.numPages; number++) {
    const { items } = await (await file.getPage(number)).getTextContent()
    pages.push(items.map((item) => ('str' in item ? item.str : '')).join(''))
  }
  expect(pages.every((text, index) => text.includes('Note') && text.endsWith(`${index + 1} / ${pages.length}`))).toBe(
    true,
  )
  for (const name of ['PEOPLE', 'Wrocław', '前田 愛子', 'Αθήνα', 'no glyph: ?']) expect(pages[0]).toContain(name)
})
