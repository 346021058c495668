import { readFile } from 'node:fs/promises'
import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs'
import { supplyPromiseFactory } from '~/packages/core/boot/supplyPromiseFactory'

supplyPromiseFactory()

/** What the first page of a PDF file says. */
export async function wordsOf(file: string): Promise<string> {
  const loading = getDocument({ data: new Uint8Array(await readFile(file)), verbosity: 0 })
  const pdf = await loading.promise
  const { items } = await (await pdf.getPage(1)).getTextContent()
  await loading.destroy()
  return items.map((item) => ('str' in item ? item.str : '')).join('')
}
