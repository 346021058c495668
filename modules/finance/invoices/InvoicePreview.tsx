import { DocumentSheet } from '~/shared/documents/DocumentSheet'
import type { DocumentRecords } from '~/shared/documents/documentValues'
import { drawDocument } from '~/shared/documents/drawDocument'

type Props = { name: string; records: DocumentRecords; onPrint: () => void; onClose: () => void }

export const InvoicePreview = ({ name, records, ...handlers }: Props) => (
  <DocumentSheet title={name} markup={drawDocument(records)} {...handlers} />
)
