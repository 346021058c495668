import type { PDFDocumentProxy } from 'pdfjs-dist'
import { beginsRight } from '~/packages/core/languages/beginsRight'

/**
 * Without blanks, and without marks over letters, which files keep before or behind them. Arabic joins lam and alef into
 * one sign, which many files turn around: they are compared as if all did.
 */
export const plainWords = (text: string) =>
  text
    .toLowerCase()
    .replaceAll(/\p{Mn}/gu, '')
    .replaceAll(/ل([اأإآ])/g, '$1ل')
    .replaceAll(/\s+/g, '')

export type FoundWords = { page: number; x: number; y: number; isFromRight: boolean }

/** Where words end on a page, in shares of it: a field that is tied to them begins there, in the direction in which they are read. */
export async function findWords(pdf: PDFDocumentProxy, index: number, words: string): Promise<FoundWords | undefined> {
  const wanted = plainWords(words)
  if (!wanted) return undefined
  const page = await pdf.getPage(index + 1)
  const { width, height, transform } = page.getViewport({ scale: 1 })
  const [a = 1, b = 0, c = 0, d = 1, e = 0, f = 0] = transform
  const { items } = await page.getTextContent()
  const isFromRight = beginsRight(words)
  let read = ''
  for (const item of items) {
    if (!('str' in item)) continue
    const before = read.length
    read += plainWords(item.str)
    const end = read.indexOf(wanted) + wanted.length
    if (end < wanted.length || end <= before) continue
    // Of a longer piece the words may be the beginning.
    const share = read.length > before ? (end - before) / (read.length - before) : 1
    const [, , , , left = 0, base = 0] = item.transform
    const last = left + item.width * (isFromRight ? 1 - share : share)
    return { page: index, x: (a * last + c * base + e) / width, y: (b * last + d * base + f) / height, isFromRight }
  }
  return undefined
}
