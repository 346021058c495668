import { useMutation, useQueryClient } from '@tanstack/react-query'
import { ReceiptText } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { stands } from '~/modules/finance/invoices/invoices'
import { invoiceQueries } from '~/modules/finance/invoices/invoicesData'
import { useSalesPlace } from '~/modules/finance/invoices/place'
import { readSourceInvoice } from '~/modules/finance/invoices/sourceInvoices'
import { convertQuote, quoteQueries, type WholeQuote } from './quotesData'

/** Makes the invoice of a quote. Where there is one already, the person says whether they mean that. */
export function ConvertQuote({ quote }: { quote: WholeQuote }) {
  const { t } = useTranslation('sales')
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const { addressOf } = useSalesPlace()
  const [found, setFound] = useState<{ id: string; number: string }>()
  /** Of another invoice: pressed twice, it is still the same one. */
  const [anotherId] = useState(() => crypto.randomUUID())
  const convert = useMutation({
    mutationFn: (invoiceId?: string) => convertQuote(quote.id, invoiceId),
    onSuccess: (id) => {
      for (const name of [...quoteQueries, ...invoiceQueries]) void queryClient.invalidateQueries({ queryKey: [name] })
      void navigate(addressOf('invoice', id))
    },
    meta: { failureTitle: t('quotes.notConverted', 'The quote could not be turned into an invoice') },
  })
  const look = useMutation({
    mutationFn: () => readSourceInvoice(workspaceId, quote.id),
    onSuccess: (invoice) => {
      if (invoice && stands(invoice)) setFound({ id: invoice.id, number: invoice.invoice_number ?? '' })
      else convert.mutate(undefined)
    },
    meta: { failureTitle: t('quotes.notConverted', 'The quote could not be turned into an invoice') },
  })
  return (
    <>
      <Button
        variant="primary"
        icon={ReceiptText}
        loading={look.isPending || convert.isPending}
        onClick={() => look.mutate()}
      >
        {t('quotes.convert', 'Convert')}
      </Button>
      {found && (
        <Dialog
          size="md"
          title={t('quotes.convertTitle', 'There is an invoice for this quote')}
          action={{
            label: t('quotes.openThat', 'Open {{number}}', { number: found.number }),
            onClick: () => convert.mutate(undefined),
            loading: convert.isPending && convert.variables === undefined,
          }}
          footer={
            <Button
              loading={convert.isPending && convert.variables !== undefined}
              onClick={() => convert.mutate(anotherId)}
            >
              {t('quotes.makeAnother', 'Make another invoice')}
            </Button>
          }
          onClose={() => setFound(undefined)}
        >
          <p className="text-sm text-muted-foreground">
            {t(
              'quotes.convertText',
              '{{number}} was made when the quote was accepted. Another invoice bills all of it once more.',
              { number: found.number },
            )}
          </p>
        </Dialog>
      )}
    </>
  )
}
