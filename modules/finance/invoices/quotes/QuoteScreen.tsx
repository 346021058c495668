import { useQuery, useQueryClient } from '@tanstack/react-query'
import { CircleCheck, Copy, Pencil, Printer, Send, Trash2 } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate, useParams } from 'react-router'
import { CustomerProperties } from '~/shared/customers/CustomerProperties'
import { useCompanyOf } from '~/shared/companies/useCompanyOf'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Person } from '~/shared/people/Person'
import { RecordPage } from '~/shared/records/RecordPage'
import { RecordView } from '~/shared/records/RecordView'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { ConfirmDialog } from '~/shared/ui/ConfirmDialog'
import { IconButton } from '~/shared/ui/IconButton'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import { Skeleton } from '~/shared/ui/Skeleton'
import { useToday } from '~/shared/ui/useToday'
import { ShortDay } from '~/modules/finance/services/cells'
import { stands } from '~/modules/finance/invoices/invoices'
import { InvoiceAmount } from '~/modules/finance/invoices/InvoiceCells'
import { useSalesPlace } from '~/modules/finance/invoices/place'
import { useInvoiceRights } from '~/modules/finance/invoices/useInvoiceRights'
import { usePrintDocument } from '~/modules/finance/invoices/usePrintDocument'
import { offerOutcomeQuery } from '~/modules/finance/invoices/offers/offerData'
import { OfferActions } from '~/modules/finance/invoices/offers/OfferActions'
import { OfferOutcome } from '~/modules/finance/invoices/offers/OfferOutcome'
import { AcceptedVersions } from './AcceptedVersions'
import { ConvertQuote } from './ConvertQuote'
import { QuoteBadge } from './quoteColumns'
import { quoteQuery, quotesPageQuery, type WholeQuote } from './quotesData'
import { useQuoteActions } from './useQuoteActions'

const DocumentPaper = lazy(() =>
  import('~/modules/finance/invoices/DocumentPaper').then((file) => ({ default: file.DocumentPaper })),
)

export function QuoteScreen() {
  const { t } = useTranslation('sales')
  const { id = '' } = useParams()
  const workspaceId = useWorkspaceId()
  return (
    <RecordView
      query={useQuery(quoteQuery(workspaceId, id))}
      alongside={useQuery(offerOutcomeQuery(workspaceId, id))}
      failed={t('quotes.oneFailed', 'This quote could not be loaded')}
      missing={t('quotes.missing', 'This quote no longer exists, or you do not have access')}
      list={useSalesPlace().lists.quote}
    >
      {(quote) => <QuotePage key={quote.id} quote={quote} />}
    </RecordView>
  )
}

function QuotePage({ quote }: { quote: WholeQuote }) {
  const { t } = useTranslation('sales')
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const today = useToday()
  const selectedEntityId = useCompanyOf(quote)
  const { lists, editorOf } = useSalesPlace()
  const { canEdit } = useInvoiceRights()
  const { send, accept, remove } = useQuoteActions()
  const print = usePrintDocument()
  const [isDeleting, setDeleting] = useState(false)
  const name = quote.quote_number ?? t('nav:quote', 'Quote')
  const isOpen = quote.status !== 'converted'
  const { data: outcome } = useQuery(offerOutcomeQuery(workspaceId, quote.id))
  const canConvert =
    outcome &&
    !outcome.order &&
    // Also once more, where its invoice was voided or is gone.
    (quote.status === 'accepted' || (!isOpen && !outcome.invoices.some(stands)))
  const edit = async () => {
    const held = {
      accepted: {
        title: t('quotes.isAccepted', 'Your customer has accepted this quote'),
        text: t(
          'quotes.changeText',
          'Your change makes a new version, which they have to accept again. Until then the accepted version applies, and you can read it here.',
        ),
      },
      sent: {
        title: t('quotes.isSent', 'Your customer has this quote'),
        text: t('quotes.sentText', 'Once you change it, they can accept it when you have sent it again.'),
      },
    }[quote.status]
    const isMeant =
      !held || (await askToConfirm({ ...held, action: t('quotes.change', 'Change quote'), danger: false }))
    if (isMeant) void navigate(editorOf('quote', quote.id))
  }
  return (
    <RecordPage
      kind="quote"
      id={quote.id}
      title={name}
      list={lists.quote}
      readPage={(state) => queryClient.fetchQuery(quotesPageQuery(workspaceId, today, state, selectedEntityId))}
      actions={
        <>
          <IconButton
            icon={Printer}
            label={t('finance:sales.downloadPdf', 'Download PDF')}
            onClick={() => print('quote', quote.id)}
          />
          {canEdit && isOpen && (
            <Button icon={Pencil} loading={false} onClick={() => edit()}>
              {t('invoices.edit', 'Edit')}
            </Button>
          )}
          {canEdit && canConvert && <ConvertQuote quote={quote} />}
          {canEdit && <OfferActions recordId={quote.id} isQuote />}
        </>
      }
      menu={[
        canEdit &&
          ['draft', 'declined'].includes(quote.status) && {
            label: t('quotes.markSent', 'Mark as sent'),
            text: t('quotes.markSentText', 'Handed over without an email'),
            icon: Send,
            onSelect: () => send.mutate(quote),
          },
        canEdit &&
          ['sent', 'declined'].includes(quote.status) && {
            label: t('quotes.accept', 'Accept'),
            text: t('quotes.acceptText', 'Your customer agreed in person or by phone'),
            icon: CircleCheck,
            onSelect: () => accept.mutate(quote),
          },
        canEdit && {
          label: t('finance:sales.duplicate', 'Duplicate'),
          icon: Copy,
          onSelect: () => void navigate(`${editorOf('quote')}?from=${quote.id}`),
        },
        canEdit && {
          label: t('common:delete', 'Delete'),
          icon: Trash2,
          danger: true,
          onSelect: () => setDeleting(true),
        },
      ]}
      details={
        <>
          <QuoteDetails quote={quote} />
          <div className="-mx-5 mt-4 empty:hidden">
            <AcceptedVersions quote={quote} />
            <OfferOutcome recordId={quote.id} />
          </div>
        </>
      }
    >
      <Suspense fallback={<Skeleton rows={12} />}>
        <DocumentPaper kind="quote" id={quote.id} />
      </Suspense>
      {isDeleting && (
        <ConfirmDialog
          title={t('finance:sales.deleteTitle', 'Delete {{name}}?', { name })}
          text={
            quote.status === 'draft' && !quote.sent_at
              ? t('finance:sales.deleteDraftText', 'It is deleted permanently. The next one gets its number.')
              : t('finance:sales.deleteText', 'It is deleted permanently, and no other document gets its number.')
          }
          action={t('common:delete', 'Delete')}
          loading={remove.isPending}
          onConfirm={() => remove.mutate(quote, { onSuccess: () => void navigate(lists.quote.href) })}
          onClose={() => setDeleting(false)}
        />
      )}
    </RecordPage>
  )
}

function QuoteDetails({ quote }: { quote: WholeQuote }) {
  const { t } = useTranslation('sales')
  return (
    <PropertyList>
      <div data-key className="mb-3">
        <dt className="sr-only">{t('amount', 'Amount')}</dt>
        <dd className="flex flex-wrap items-center gap-x-3 gap-y-1">
          <span className="heading text-2xl">
            <InvoiceAmount invoice={{ ...quote, due_date: null }} />
          </span>
          <QuoteBadge quote={quote} />
        </dd>
      </div>
      <CustomerProperties company={quote.company} contact={quote.contact} deal={quote.deal} />
      <Property label={t('issued', 'Issued')} value={quote.issue_date} show={(day) => <ShortDay day={day} />} />
      <Property
        isKey
        label={t('quotes.expiry', 'Valid until')}
        value={quote.expiry_date}
        show={(day) => <ShortDay day={day} />}
      />
      <Property label={t('owner', 'Owner')} value={quote.created_by} show={(id) => id && <Person id={id} />} />
    </PropertyList>
  )
}
