import { openPdf, type PdfPage } from '~/modules/exchange/services/importing/readPdf'
import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { printedPicture, printPage } from '~/shared/files/printPage'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import type { ProjectFile, StoredProject } from '~/shared/nav/feature'
import { exportStored } from './downloadDesign'

/** Prints a design as it is stored now; false where it is no longer there. */
export async function printDesign({ id }: Pick<StoredProject, 'id'>): Promise<boolean> {
  const exported = await exportStored(id, () => ({ form: 'pdf' }))
  return printPdf(exported?.files ?? [])
}

/** Prints the pages of a file, each on a sheet of its size; false where there is none. */
export async function printPdf([file]: ProjectFile[]): Promise<boolean> {
  if (!file) return false
  if (isNativeShell()) {
    await saveBlobToDevice(file.file, file.name)
    return true
  }
  // Paper shows what the file shows.
  const pdf = await openPdf(await file.file.arrayBuffer())
  if (typeof pdf === 'string') return false
  const sheets: PdfPage[] = []
  try {
    // oxlint-disable-next-line no-await-in-loop -- a page takes much memory while it is drawn
    for (let number = 1; number <= pdf.pageCount; number++) sheets.push(await pdf.readPage(number, 'paper'))
  } finally {
    pdf.close()
  }
  const sizes = sheets.map(({ width, height }, at) => `@page sheet${at} { size: ${width}px ${height}px; margin: 0 }`)
  const rules = `${sizes.join('\n')}
    body { margin: 0 }
    img { display: block; width: 100vw; max-height: 100vh; object-fit: contain; break-after: page }
    img:last-child { break-after: auto }`
  return printPage(file.name.replace(/\.pdf$/, ''), rules, (paper) =>
    Promise.all(
      sheets.map(async ({ picture }, at) => {
        const image = await printedPicture(picture, paper)
        image.style.setProperty('page', `sheet${at}`)
        return image
      }),
    ),
  )
}
