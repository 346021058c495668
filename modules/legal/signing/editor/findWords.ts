import type { PDFDocumentProxy } from 'pdfjs-dist'

const plain = (text: string) => text.toLowerCase().replaceAll(/\s+/g, '')

export type FoundWords = { page: number; x: number; y: number }

/** Where words end on a page, in shares of it: a field that is tied to them begins there. */
export async function findWords(pdf: PDFDocumentProxy, index: number, words: string): Promise<FoundWords | undefined> {
  const wanted = plain(words)
  if (!wanted) return undefined
  const page = await pdf.getPage(index + 1)
  const { width, height, transform } = page.getViewport({ scale: 1 })
  const [a = 1, b = 0, c = 0, d = 1, e = 0, f = 0] = transform
  const { items } = await page.getTextContent()
  let read = ''
  for (const item of items) {
    if (!('str' in item)) continue
    const before = read.length
    read += plain(item.str)
    const end = read.indexOf(wanted) + wanted.length
    if (end < wanted.length || end <= before) continue
    // Of a longer piece the words may be the beginning.
    const share = read.length > before ? (end - before) / (read.length - before) : 1
    const [, , , , left = 0, base = 0] = item.transform
    const right = left + item.width * share
    return { page: index, x: (a * right + c * base + e) / width, y: (b * right + d * base + f) / height }
  }
  return undefined
}
