import { comma } from '~/packages/core/languages/comma'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { Copy, Upload } from 'lucide-react'
import { useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { quoteLists } from '~/modules/finance/invoices/quotes/quotes'
import { findQuotes, quoteQuery } from '~/modules/finance/invoices/quotes/quotesData'
import { recipientQuery } from '~/modules/finance/services/recipientData'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import { showToast } from '~/shared/ui/showToast'
import { useToday } from '~/shared/ui/useToday'
import type { DocumentFormControl } from './useDocumentForm'

type Props = {
  /** That of a document which keeps its currency: quotes in others are left out. */
  currency?: string
  isReading: boolean
  onFile: (file: File) => void
  onTake: DocumentFormControl['takeQuote']
}

const readable = '.pdf,.docx,application/pdf'

/** Ways to lines that somebody has written already: a quote, or the order of the customer. */
export function OrderSources({ currency, isReading, onFile, onTake }: Props) {
  const { t } = useTranslation('finance')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const today = useToday()
  const field = useRef<HTMLInputElement>(null)
  const [isChoosing, setChoosing] = useState(false)
  const take = useMutation({
    mutationFn: async (id: string) => {
      const quote = await queryClient.fetchQuery(quoteQuery(workspaceId, id))
      const customer = quote?.company && (await queryClient.fetchQuery(recipientQuery('company', quote.company.id)))
      return { quote, terms: customer?.payment_terms }
    },
    onSuccess: ({ quote, terms }) => {
      if (!quote) return
      onTake(quote, terms)
      setChoosing(false)
      const ref = quote.quote_number ?? t('sales.orderForm', 'order form')
      showToast({ title: t('sales.orderFormImported', 'Imported from {{ref}}', { ref }) })
    },
    meta: { failureTitle: t('sales.oneFailed', 'This document could not be loaded') },
  })
  const find = async (search: string, signal: AbortSignal) => {
    const wanted = {
      workspaceId,
      today,
      state: { search, filters: {} },
      currency,
      seller: null,
    }
    const { data } = await findQuotes(wanted, quoteLists.customers.sort).range(0, 7).abortSignal(signal).throwOnError()
    return data.map(({ id, quote_number, title, company }) => ({
      value: id,
      label: [quote_number, title].filter(Boolean).join(comma()),
      note: company?.name,
    }))
  }
  return (
    <span className="flex">
      <Button variant="ghost" size="sm" icon={Copy} onClick={() => setChoosing(true)}>
        {t('sales.useQuote', 'Use a quote')}
      </Button>
      <Button variant="ghost" size="sm" icon={Upload} loading={isReading} onClick={() => field.current?.click()}>
        {t('sales.readOrder', 'Read an order')}
      </Button>
      <input
        ref={field}
        type="file"
        hidden
        accept={readable}
        aria-label={t('sales.readOrder', 'Read an order')}
        onChange={({ target }) => {
          const [file] = target.files ?? []
          if (file) onFile(file)
          target.value = ''
        }}
      />
      {isChoosing && (
        <Dialog size="sm" title={t('sales.useQuote', 'Use a quote')} onClose={() => setChoosing(false)}>
          <RecordPicker
            label={t('nav:quote', 'Quote')}
            find={find}
            value={null}
            onChange={(quote) => quote && take.mutate(quote.value)}
          />
        </Dialog>
      )}
    </span>
  )
}
