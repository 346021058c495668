import type { PaintedPage } from '~/modules/exchange/services/pdf/painted'
import type { DocumentPageSettings } from '~/shared/writing/document/pageSettings'

/** So many pages of a document without their text: headers, footers, borders and watermarks as the editor shows them. */
export async function* paintPaper(
  settings: DocumentPageSettings,
  count: number,
  name: string,
): AsyncGenerator<Omit<PaintedPage, 'text'>> {
  const [{ paintSheets }, { sectionPages }] = await Promise.all([
    import('~/modules/documents/paper/paintSheets'),
    import('~/modules/documents/pages/sectionPages'),
  ])
  const pages = sectionPages(settings, {})
  const sheets = Array.from({ length: count }, (_, index) => ({ pages, top: 0, number: index + 1 }))
  yield* paintSheets(sheets, name)
}
