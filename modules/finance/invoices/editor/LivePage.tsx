import { useDeferredValue } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { usePaperTemplate } from '~/modules/finance/services/invoiceDocument'
import { DocumentPreview } from '~/shared/documents/DocumentPreview'
import { drawDocument } from '~/shared/documents/drawDocument'
import type { DocumentRecords } from '~/shared/documents/documentValues'

/** The page as the customer will see it, whole, while one types beside it. */
export function LivePage({ records }: { records: DocumentRecords }) {
  const { t } = useTranslation('sales')
  // What one types comes first.
  const shown = useDeferredValue(records)
  const withTemplate = usePaperTemplate()
  const [dressed, html] = withTemplate(shown)
  // Each time: the words of its language may come later.
  const markup = drawDocument(dressed, html)
  return (
    <div className="@container-size grid size-full place-items-center">
      <div className="max-h-full w-[min(100cqw,70.7cqh)] overflow-y-auto shadow-md">
        <DocumentPreview title={t('documentPreview', 'Document preview')} markup={markup} />
      </div>
    </div>
  )
}
