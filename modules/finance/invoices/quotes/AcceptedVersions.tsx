import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Undo2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { PaperVersions } from '~/modules/finance/invoices/InvoiceVersions'
import { useInvoiceRights } from '~/modules/finance/invoices/useInvoiceRights'
import { Button } from '~/shared/ui/Button'
import { quoteQueries, quoteVersionsQuery, restoreAcceptedQuote, type WholeQuote } from './quotesData'

/** Beside a quote that was changed after somebody accepted it: what they accepted, which holds until they accept the change. */
export function AcceptedVersions({ quote }: { quote: WholeQuote }) {
  const { t } = useTranslation('sales')
  const queryClient = useQueryClient()
  const { canEdit } = useInvoiceRights()
  const { data: versions = [] } = useQuery(quoteVersionsQuery(quote.id))
  const restore = useMutation({
    mutationFn: () => restoreAcceptedQuote(quote.id),
    onSuccess: () => {
      for (const name of quoteQueries) void queryClient.invalidateQueries({ queryKey: [name] })
    },
    meta: { failureTitle: t('quotes.notRestored', 'The change could not be discarded') },
  })
  const isWaiting = !['accepted', 'converted'].includes(quote.status)
  return (
    <PaperVersions
      type="quote"
      title={isWaiting ? t('quotes.holds', 'What the customer accepted') : t('quotes.former', 'Accepted before')}
      paper={quote}
      versions={versions.map(({ id, accepted_at, created_at, document }) => ({
        id,
        day: accepted_at ?? created_at,
        document,
      }))}
    >
      {isWaiting && (
        <>
          <p className="mt-1 text-xs text-muted-foreground">
            {t('quotes.holdsText', 'Orders and invoices follow this until the change is accepted, too')}
          </p>
          {canEdit && (
            <Button size="sm" variant="ghost" icon={Undo2} loading={restore.isPending} onClick={() => restore.mutate()}>
              {t('quotes.restore', 'Discard the change')}
            </Button>
          )}
        </>
      )}
    </PaperVersions>
  )
}
