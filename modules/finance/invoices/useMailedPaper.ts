import { useReadPaperTemplate, useReadSalesPaper } from '~/modules/finance/services/invoiceDocument'
import { dataUrlOf } from '~/packages/core/files/dataUrlOf'

/** The file that is mailed with an invoice, drawn by the company's own template; undefined where it has none, or it fails. */
export function useMailedPaper() {
  const readPaper = useReadSalesPaper()
  const withTemplate = useReadPaperTemplate()
  return async (id: string): Promise<string | undefined> => {
    try {
      const [records, html] = await withTemplate(await readPaper('invoice', id))
      if (!html) return undefined
      const [{ drawPrintablePage }, { paperAsPdf }] = await Promise.all([
        import('~/shared/documents/drawDocument'),
        import('~/modules/exchange/services/pdf/paperAsPdf'),
      ])
      const file = await paperAsPdf(drawPrintablePage(records, html), records.document.number ?? 'Invoice')
      return (await dataUrlOf(file)).split(',')[1]
    } catch (error) {
      // The server then writes a plain one: an invoice has to go out.
      console.error('The paper could not be drawn', error)
      return undefined
    }
  }
}
