import { useInvoiceDocument } from '~/modules/finance/services/invoiceDocument'
import { DocumentSheet } from '~/shared/documents/DocumentSheet'
import { drawDocument } from '~/shared/documents/drawDocument'

type Props = { id: string; name: string; onPrint: () => void; onClose: () => void }

export function InvoicePreview({ id, name, ...handlers }: Props) {
  const { records, query } = useInvoiceDocument(id)
  return <DocumentSheet title={name} query={query} markup={records && drawDocument(records)} {...handlers} />
}
