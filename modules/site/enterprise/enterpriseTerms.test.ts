/*
 * Makes real copies of the agreement as PDF files and reads one back with pdf.js, then checks the
 * mail that asks for the version of an order form. Copies of one text have to share a digest but
 * not a name, and the mark has to stand on each page of the copy that is read. A table row too
 * high for a page has to make the writing fail.
 */
import { readFile } from 'node:fs/promises'
import { expect, it } from 'vitest'
import { supplyPromiseFactory } from '~/packages/core/boot/supplyPromiseFactory'
import { agreement } from './agreement'
import { writeEnterpriseTerms } from './enterpriseTermsPdf'
import { versionRequestMail } from './versionRequest'

/**
 * The path is joined on without a separator, so it has to begin with a slash.
 */
const fromDisk = async (path: string) => new Uint8Array(await readFile(`app/public${path}`))

it('makes copies that differ in their mark alone, with numbered pages behind the cover', async () => {
  const [first, second] = [
    await writeEnterpriseTerms(agreement, fromDisk),
    await writeEnterpriseTerms(agreement, fromDisk),
  ]
  expect(second.sha256).toBe(first.sha256)
  expect(second.filename).not.toBe(first.filename)
  // One more space is enough for another digest, since the whole document goes into it as JSON.
  const other = await writeEnterpriseTerms({ ...agreement, closing: `${agreement.closing} ` }, fromDisk)
  expect(other.sha256).not.toBe(first.sha256)

  supplyPromiseFactory()
  const { getDocument } = await import('pdfjs-dist/legacy/build/pdf.mjs')
  // pdf.js may take over the buffer it is given, so it gets a copy.
  const file = await getDocument({ data: first.bytes.slice() }).promise
  const pages: string[] = []
  for (let number = 1; number <= file.numPages; number++) {
    const { items } = await (await file.getPage(number)).getTextContent()
    pages.push(items.map((item) => ('str' in item ? item.str : '')).join(''))
  }
  expect(pages.length).toBeGreaterThan(3)
  expect(pages[0]).not.toContain('Page 1')
  for (const [index, text] of pages.entries()) {
    expect(text).toContain(first.watermarkId)
    // Index 1 is the second page and reads "Page 2 of" the count, which includes the cover.
    if (index > 0) expect(text).toContain(`Page ${index + 1} of ${pages.length}`)
  }
})

it('names a row that no page can hold', async () => {
  const table = {
    kind: 'table' as const,
    headings: ['Subject', 'Text'],
    rows: [['Everything', 'long words '.repeat(2000)]],
  }
  const section = { id: 'long', title: 'Long', blocks: [table] }
  const made = writeEnterpriseTerms({ ...agreement, sections: [section] }, fromDisk)
  await expect(made).rejects.toThrow('The row "Everything" is higher than a page')
})

it('writes the mail that asks for the version of an order form', () => {
  expect(versionRequestMail('legal@zorvex.example', '  ')).toBeUndefined()
  // Unencoded, the `&` would end the subject and the `#` would begin a fragment.
  const mail = new URL(versionRequestMail('legal@zorvex.example', ' A&B #7 ')!)
  expect(mail.pathname).toBe('legal@zorvex.example')
  expect(mail.searchParams.get('subject')).toBe('MSA version request — Order Form A&B #7')
  expect(mail.searchParams.get('body')?.split('\n\n')).toHaveLength(3)
})
