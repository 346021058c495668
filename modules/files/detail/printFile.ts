/*
 * Prints a file by turning it into plain HTML elements on a page made for printing: text and
 * tables as elements, the rest as pictures. The kind of document decides the way, and PDFs are
 * drawn page by page. Inside the native shell nothing is laid out and the file is saved to the
 * device instead.
 */
import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { decodeText } from '~/packages/core/files/decodeText'
import { shownPicture } from '~/packages/core/files/shownPicture'
import { openPdf } from '~/modules/exchange/services/importing/readPdf'
import { fetchFile } from '~/modules/files/services/downloads'
import { makePreviews } from '~/modules/files/services/previews/makePreviews'
import type { LibraryFile } from '~/modules/files/services/libraryFile'
import { printedPicture, printPage } from '~/shared/files/printPage'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { readCsv } from '~/shared/records/csv'
import { getPreviewStrategy } from './fileTypes'

/**
 * A longer PDF is cut without a notice: of 500 pages the first 200 are printed.
 */
const mostPages = 200

async function pagesOf(content: Blob): Promise<Blob[]> {
  const pdf = await openPdf(await content.arrayBuffer())
  // A locked PDF comes back as a word, not as an error, so it has to be turned into one before
  // pages are read.
  if (pdf === 'locked') throw new Error('The PDF has a password')
  try {
    const pages: Blob[] = []
    // Pages are counted from 1 and read one after another, which keeps their order and avoids
    // drawing up to 200 at once.
    for (let page = 1; page <= Math.min(pdf.pageCount, mostPages); page++)
      pages.push((await pdf.readPage(page)).picture)
    return pages
  } finally {
    // Closed even when a page fails to draw.
    pdf.close()
  }
}

/** What a printer gets of a file: its pages as pictures, or its text. */
async function printedParts(file: LibraryFile, paper: Document): Promise<HTMLElement[]> {
  const content = await fetchFile(file)
  // Uses the type of the fetched content, with the name as a second hint.
  const strategy = getPreviewStrategy(content.type, file.name)
  // Elements belong to the document being printed, not to the app's. Text is set as `textContent`,
  // so markup inside a file is printed as written and not interpreted.
  const element = <Name extends keyof HTMLElementTagNameMap>(name: Name, text?: string) => {
    const made = paper.createElement(name)
    if (text !== undefined) made.textContent = text
    return made
  }
  if (strategy === 'text') return [element('pre', decodeText(await content.arrayBuffer()))]
  if (strategy === 'csv') {
    const table = element('table')
    for (const row of await readCsv(content)) {
      const line = element('tr')
      line.append(...row.map((value) => element('td', value)))
      table.append(line)
    }
    return [table]
  }
  // A PDF gives all its pages up to the limit. An image gives itself, in a converted form if there
  // is one. Other kinds, such as a Word document, give a single preview picture at most, and an
  // empty list if none can be made.
  const pictures = async () => {
    if (strategy === 'pdf') return pagesOf(content)
    if (file.type === 'image')
      return [(await shownPicture(new File([content], file.name, { type: content.type }))) ?? content]
    const made = await makePreviews(new File([content], file.name, { type: content.type }))
    return made?.preview1600 ? [made.preview1600] : []
  }
  return Promise.all((await pictures()).map((picture) => printedPicture(picture, paper)))
}

/**
 * The height limit keeps a picture on one sheet: A4 is 297 mm high, and two margins of 12 mm leave
 * 273. Each picture ends its page except the last, which would otherwise be followed by an empty
 * one.
 */
const rules = `@page { margin: 12mm } body { margin: 0; font: 11pt system-ui, sans-serif }
  img { display: block; max-width: 100%; max-height: 265mm; margin: 0 auto; break-after: page } img:last-child { break-after: auto }
  pre { white-space: pre-wrap; font: inherit } td { border: 1px solid; padding: 2mm } table { border-collapse: collapse }`

/** False where there is nothing to print. */
export async function printFile(file: LibraryFile): Promise<boolean> {
  // In the native shell the result is true once the file is saved, whatever its kind.
  if (!isNativeShell()) return printPage(file.name, rules, (paper) => printedParts(file, paper))
  await saveBlobToDevice(await fetchFile(file), file.name)
  return true
}
