import { Eye, Printer } from 'lucide-react'
import { Suspense, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useReadInvoiceDocument } from '~/modules/finance/services/invoiceDocument'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { printDocument } from '~/shared/documents/printDocument'

const InvoicePreview = lazyPart(() => import('./InvoicePreview').then((file) => file.InvoicePreview))

/** The invoice as the customer gets it: to look at, and on paper. */
export function InvoicePaper({ id, name }: { id: string; name: string }) {
  const { t } = useTranslation('sales')
  const readDocument = useReadInvoiceDocument()
  const [isOpen, setOpen] = useState(false)
  const print = () =>
    void printDocument(async () => {
      const [{ drawPrintablePage }, records] = await Promise.all([
        import('~/shared/documents/drawDocument'),
        readDocument(id),
      ])
      return drawPrintablePage(records)
    })
  return (
    <>
      <Button icon={Eye} onClick={() => setOpen(true)}>
        {t('print.preview', 'Preview')}
      </Button>
      <IconButton icon={Printer} label={t('print.action', 'Print')} onClick={print} />
      {isOpen && (
        <Suspense>
          <InvoicePreview id={id} name={name} onPrint={print} onClose={() => setOpen(false)} />
        </Suspense>
      )}
    </>
  )
}
