import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Send } from 'lucide-react'
import { useState } from 'react'
import { useReadPaperTemplate, useReadSalesPaper } from '~/modules/finance/services/invoiceDocument'
import {
  offerQuote,
  proposalQueries,
  quoteToSendQuery,
  sendProposal,
  type QuoteToSend,
} from '~/modules/growth/proposals/proposalsData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { reasonOf } from '~/shared/notices/reasonOf'
import { drawDocument } from '~/shared/documents/drawDocument'
import type { PartProps } from '~/shared/nav/feature'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { SendingFields } from './SendingFields'
import { submitToast } from './useSubmitProposal'
import { useSending } from './useSending'

/** On the page of a quote: sends it to its customer, who reads it by a link and accepts it there. */
export function SendQuote({ recordId }: PartProps) {
  const { t } = useTranslation('proposals')
  const [isOpen, setOpen] = useState(false)
  const { data: [quote] = [] } = useQuery(quoteToSendQuery(useWorkspaceId(), recordId))
  if (!quote || ['accepted', 'converted'].includes(quote.status)) return null
  return (
    <>
      <Button variant={quote.status === 'sent' ? 'secondary' : 'primary'} icon={Send} onClick={() => setOpen(true)}>
        {quote.status === 'sent' ? t('sendAgain', 'Send again') : t('sendToCustomer', 'Send to customer')}
      </Button>
      {isOpen && <SendQuoteDialog quote={quote} onClose={() => setOpen(false)} />}
    </>
  )
}

function SendQuoteDialog({ quote, onClose }: { quote: QuoteToSend; onClose: () => void }) {
  const { t } = useTranslation('proposals')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const readPaper = useReadSalesPaper()
  const withTemplate = useReadPaperTemplate()
  const contact = quote.contact && { ...quote.contact, name: quote.contact.full_name ?? '' }
  const companyEmail = quote.company?.email
  const control = useSending('email', !contact?.email && companyEmail ? [companyEmail] : [], contact?.email)
  const send = useMutation({
    mutationFn: async () => {
      // Read before the paper: of a quote that changes in between the paper is newer, which the server refuses.
      const [{ updated_at } = quote] = await queryClient.fetchQuery(quoteToSendQuery(workspaceId, quote.id))
      await queryClient.invalidateQueries({ queryKey: ['quotes', workspaceId, 'printed'], refetchType: 'none' })
      const sending = control.sending(contact)
      const { language } = sending
      const html = drawDocument(...(await withTemplate({ ...(await readPaper('quote', quote.id)), language })))
      const id = await offerQuote(quote.id, updated_at)
      await sendProposal({ ...sending, id, html })
    },
    onSuccess: () => {
      showToast({ id: submitToast, title: t('quoteSent', 'Quote sent!') })
      onClose()
    },
    onError: (error) =>
      showToast({ id: submitToast, kind: 'error', title: t('notSent', 'It could not be sent'), text: reasonOf(error) }),
    onSettled: () => {
      for (const name of [...proposalQueries, 'quotes', 'quotes-totals', 'crm-activities']) {
        void queryClient.invalidateQueries({ queryKey: [name] })
      }
    },
    meta: { tellsFailure: true },
  })
  return (
    <Dialog
      title={t('sendQuote', 'Send {{number}}', { number: quote.quote_number ?? t('nav:quote', 'Quote') })}
      text={
        quote.status === 'sent'
          ? t('sendQuoteAgain', 'The link that your customer has leads to the latest version of the quote')
          : undefined
      }
      action={{
        label: t('send', 'Send'),
        loading: send.isPending,
        onClick: () => {
          if (control.isReady(true, { hasContent: true, contact })) send.mutate()
        },
      }}
      onClose={onClose}
    >
      <SendingFields control={control} ways={['email', 'signature']} contact={contact} />
    </Dialog>
  )
}
