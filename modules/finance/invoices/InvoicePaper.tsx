import { Eye, Printer } from 'lucide-react'
import { Suspense, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useInvoiceDocument } from '~/modules/finance/services/invoiceDocument'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { printDocument } from '~/shared/documents/printDocument'

const InvoicePreview = lazyPart(() => import('./InvoicePreview').then((file) => file.InvoicePreview))

/** The invoice as the customer gets it: to look at, and on paper. */
export function InvoicePaper({ id, name }: { id: string; name: string }) {
  const { t } = useTranslation('sales')
  const { records } = useInvoiceDocument(id)
  const [isOpen, setOpen] = useState(false)
  const print = () =>
    void printDocument(async () => {
      const { drawPrintablePage } = await import('~/shared/documents/drawDocument')
      return records ? drawPrintablePage(records) : ''
    })
  return (
    <>
      <Button icon={Eye} disabled={!records} onClick={() => setOpen(true)}>
        {t('print.preview', 'Preview')}
      </Button>
      <IconButton icon={Printer} label={t('print.action', 'Print')} disabled={!records} onClick={print} />
      {isOpen && records && (
        <Suspense>
          <InvoicePreview name={name} records={records} onPrint={print} onClose={() => setOpen(false)} />
        </Suspense>
      )}
    </>
  )
}
