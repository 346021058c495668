import { type PrintedKind, useReadPaperTemplate, useReadSalesPaper } from '~/modules/finance/services/invoiceDocument'
import { paperFile } from '~/modules/finance/services/papers/paperFile'

/** The file that is mailed with a paper, drawn as on the screen; undefined where that fails. */
export function useMailedPaper() {
  const readPaper = useReadSalesPaper()
  const withTemplate = useReadPaperTemplate()
  return async (kind: PrintedKind, id: string, language: string): Promise<string | undefined> => {
    try {
      const [records, html] = await withTemplate({ ...(await readPaper(kind, id)), language })
      const { drawPrintablePage } = await import('~/shared/documents/drawDocument')
      return await paperFile(drawPrintablePage(records, html), records.document.number ?? '')
    } catch (error) {
      // The server then writes a plain one: the paper has to go out.
      console.error('The paper could not be drawn', error)
      return undefined
    }
  }
}
