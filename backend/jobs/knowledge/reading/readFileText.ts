import { supplyPromiseFactory } from '~/packages/core/boot/supplyPromiseFactory'
import { decodeText, otherLetters } from '~/packages/core/files/decodeText'
import { replaceElements, replaceTags } from '~/packages/core/markup/replaceMarkup'
import { sheetsText, slidesText, wordText } from './officeText'
import { UnreadableFile } from './unreadableFile'

async function pdfText(data: Uint8Array): Promise<string> {
  supplyPromiseFactory()
  // Of these it would need more to draw, which nobody asks for here.
  Object.assign(globalThis, { DOMMatrix: class {}, Path2D: class {} })
  const { getDocument, PasswordException } = await import('pdfjs-dist/legacy/build/pdf.mjs')
  const loading = getDocument({ data, disableFontFace: true, useSystemFonts: false, enableXfa: false, verbosity: 0 })
  try {
    const pdf = await loading.promise
    const pages: string[] = []
    for (let number = 1; number <= pdf.numPages; number++) {
      const page = await pdf.getPage(number)
      const { items } = await page.getTextContent()
      pages.push(items.map((item) => ('str' in item ? item.str + (item.hasEOL ? '\n' : '') : '')).join(''))
      page.cleanup()
    }
    return pages.join('\n\n')
  } catch (error) {
    if (error instanceof PasswordException) throw new UnreadableFile('The PDF opens only with its password')
    throw new UnreadableFile('The PDF is damaged')
  } finally {
    await loading.destroy()
  }
}

function fromOffice(read: (file: Uint8Array) => string, file: Uint8Array): string {
  // Files from before 2007 begin otherwise, and so does the envelope of one with a password.
  if (file[0] === 0xd0 && file[1] === 0xcf) {
    if (Buffer.from(file).includes('EncryptedPackage', 0, 'utf16le'))
      throw new UnreadableFile('The file opens only with its password')
    throw new UnreadableFile('The file has an old format. Save it in the new one')
  }
  try {
    return read(file)
  } catch {
    throw new UnreadableFile('The file is damaged')
  }
}

function plainText(file: Uint8Array): string {
  try {
    return decodeText(file)
  } catch {
    throw new UnreadableFile(otherLetters.english)
  }
}

/** What is written in a file of any kind that people upload; nothing in pictures and recordings. */
export async function readFileText(file: Uint8Array, mimeType: string, name: string): Promise<string> {
  // The name says something only where the type does not: a document keeps it when its file is replaced.
  const kind = /^$|octet-stream/.test(mimeType) ? name.toLowerCase() : mimeType
  if (/pdf/.test(kind)) return pdfText(file)
  if (/opendocument|\.od[tsp]$/.test(kind))
    throw new UnreadableFile('Files of this kind are not read. Save it as a Word file, a spreadsheet or a PDF')
  if (/wordprocessing|msword|\.docx?$/.test(kind)) return fromOffice(wordText, file)
  if (/spreadsheet|ms-excel|\.xlsx?$/.test(kind)) return fromOffice(sheetsText, file)
  if (/presentation|powerpoint|\.pptx?$/.test(kind)) return fromOffice(slidesText, file)
  if (/^(image|audio|video)\//.test(kind)) return ''
  const text = plainText(file)
  if (!/html/.test(kind)) return text
  return replaceTags(
    ['script', 'style'].reduce((rest, name) => replaceElements(rest, name, () => ''), text),
    () => ' ',
  )
}
