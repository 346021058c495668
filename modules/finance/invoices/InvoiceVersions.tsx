import { useQuery } from '@tanstack/react-query'
import { lazy, Suspense, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { usePaper, usePaperTemplate } from '~/modules/finance/services/invoiceDocument'
import { recipientQuery } from '~/modules/finance/services/recipientData'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { jsonText } from '~/packages/db/jsonObject'
import { drawDocument } from '~/shared/documents/drawDocument'
import type { PartProps } from '~/shared/nav/feature'
import { SideCard } from '~/shared/records/SideCard'
import { Day } from '~/shared/ui/Day'
import { Dialog } from '~/shared/ui/Dialog'
import { writeExactly } from '~/shared/ui/money'
import { invoiceQuery, invoiceVersionsQuery, type InvoiceVersion } from './invoicesData'

const DocumentPreview = lazy(() =>
  import('~/shared/documents/DocumentPreview').then((file) => ({ default: file.DocumentPreview })),
)

/** Beside an invoice that was corrected: what its customer had before. */
export function InvoiceVersions({ recordId }: PartProps) {
  const { t, i18n } = useTranslation('sales')
  const { data: versions = [] } = useQuery(invoiceVersionsQuery(recordId))
  const [opened, setOpened] = useState<InvoiceVersion>()
  if (versions.length === 0) return null
  return (
    <SideCard title={t('invoices.before', 'What the customer had before')}>
      <ul className="text-sm">
        {versions.map((version) => (
          <li key={version.id}>
            <button
              type="button"
              onClick={() => setOpened(version)}
              className="-mx-2 flex w-[calc(100%+1rem)] items-baseline gap-2 rounded-sm px-2 py-1.5 text-start hover:bg-hover"
            >
              <span className="min-w-0 flex-1">
                <Day value={version.sent_at ?? (jsonText(version.document.issue_date) || version.created_at)} />
              </span>
              <bdi className="tnum font-medium">
                {writeExactly(
                  Number(version.document.total ?? 0),
                  jsonText(version.document.currency) || 'USD',
                  i18n.language,
                )}
              </bdi>
            </button>
          </li>
        ))}
      </ul>
      {opened && <FormerPaper invoiceId={recordId} version={opened} onClose={() => setOpened(undefined)} />}
    </SideCard>
  )
}

type Props = { invoiceId: string; version: InvoiceVersion; onClose: () => void }

function FormerPaper({ invoiceId, version, onClose }: Props) {
  const { t } = useTranslation('sales')
  const paper = usePaper()
  const withTemplate = usePaperTemplate()
  const { data: invoice } = useQuery(invoiceQuery(useWorkspaceId(), invoiceId))
  const { data: company } = useQuery(recipientQuery('company', invoice?.company_id ?? undefined))
  const { data: contact } = useQuery(recipientQuery('contact', invoice?.contact_id ?? undefined))
  const { document } = version
  const text = (name: string) => jsonText(document[name]) || null
  const number = (name: string) => (typeof document[name] === 'number' ? document[name] : null)
  const records = paper(
    {
      type: 'invoice',
      number: text('invoice_number'),
      title: text('title'),
      issue_date: text('issue_date'),
      until: text('due_date'),
      currency: text('currency'),
      items: document.items ?? [],
      subtotal: number('subtotal'),
      discount: number('discount_amount'),
      discount_rate: number('discount_rate'),
      tax_amount: number('tax_amount'),
      tax_rate: number('tax_rate'),
      total: number('total'),
      terms: text('terms'),
      notes: text('notes'),
      company: company ?? null,
      contact: contact ? { ...contact, full_name: contact.name } : null,
    },
    invoice?.entity_id ?? null,
  )
  return (
    <Dialog size="lg" title={t('invoices.before', 'What the customer had before')} onClose={onClose}>
      <Suspense>
        <DocumentPreview
          title={t('documentPreview', 'Document preview')}
          markup={drawDocument(...withTemplate(records))}
        />
      </Suspense>
    </Dialog>
  )
}
