import { type PrintedKind, useReadPaperTemplate, useReadSalesPaper } from '~/modules/finance/services/invoiceDocument'
import { printDocument } from '~/shared/documents/printDocument'

/** Prints a document as the customer gets it, or saves it as a PDF by way of the printer. */
export function usePrintDocument() {
  const readPaper = useReadSalesPaper()
  const withTemplate = useReadPaperTemplate()
  return (kind: PrintedKind, id: string) =>
    void printDocument(async () => {
      const [{ drawPrintablePage }, records] = await Promise.all([
        import('~/shared/documents/drawDocument'),
        readPaper(kind, id),
      ])
      return drawPrintablePage(...(await withTemplate(records)))
    })
}
