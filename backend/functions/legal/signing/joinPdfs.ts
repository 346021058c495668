import { PDFDocument } from '@cantoo/pdf-lib'

/** One document of the pages of several. */
export async function joinPdfs(files: Uint8Array[]): Promise<Uint8Array> {
  const whole = await PDFDocument.create()
  for (const file of files) {
    // oxlint-disable-next-line no-await-in-loop -- pages keep their order
    const part = await PDFDocument.load(file, { ignoreEncryption: true, updateMetadata: false })
    // oxlint-disable-next-line no-await-in-loop
    for (const page of await whole.copyPages(part, part.getPageIndices())) whole.addPage(page)
  }
  return whole.save()
}
