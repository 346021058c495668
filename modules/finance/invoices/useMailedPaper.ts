import { useReadPaperTemplate, useReadSalesPaper } from '~/modules/finance/services/invoiceDocument'
import { paperFile } from '~/modules/finance/services/papers/paperFile'

/** The file that is mailed with an invoice, drawn as on the screen; undefined where that fails. */
export function useMailedPaper() {
  const readPaper = useReadSalesPaper()
  const withTemplate = useReadPaperTemplate()
  return async (id: string): Promise<string | undefined> => {
    try {
      const [records, html] = await withTemplate(await readPaper('invoice', id))
      const { drawPrintablePage } = await import('~/shared/documents/drawDocument')
      return await paperFile(drawPrintablePage(records, html), records.document.number ?? 'Invoice')
    } catch (error) {
      // The server then writes a plain one: an invoice has to go out.
      console.error('The paper could not be drawn', error)
      return undefined
    }
  }
}
