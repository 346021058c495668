import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { SendingFields } from '~/modules/growth/proposals/composer/SendingFields'
import { useSending } from '~/modules/growth/proposals/composer/useSending'
import { writtenItems, type ProposalForm } from '~/modules/growth/proposals/proposals'
import { proposalQueries, sendProposal } from '~/modules/growth/proposals/proposalsData'
import { reasonOf } from '~/shared/notices/reasonOf'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import type { useProposalPage } from './useProposalPage'

type Props = {
  id: string
  form: ProposalForm
  page: ReturnType<typeof useProposalPage>
  /** What was typed last goes along. */
  save: () => Promise<void>
  onClose: () => void
}

/** Asks who gets a proposal, and sends it. */
export function SendDialog({ id, form, page, save, onClose }: Props) {
  const { t } = useTranslation('proposals')
  const queryClient = useQueryClient()
  const contact = form.contact && {
    id: form.contact.value,
    name: form.contact.label,
    email: page.customer.contact?.email,
    preferred_language: page.customer.contact?.preferred_language,
  }
  const companyEmail = page.customer.company?.email
  const control = useSending('email', !contact?.email && companyEmail ? [companyEmail] : [], contact?.email)
  const send = useMutation({
    mutationFn: async () => {
      await save()
      const sending = control.sending(contact)
      await sendProposal({ ...sending, id, html: await page.drawWhole(form, sending.language) })
    },
    onSuccess: () => {
      for (const name of [...proposalQueries, 'crm-activities']) {
        void queryClient.invalidateQueries({ queryKey: [name] })
      }
      showToast({ title: t('wasSent', 'Proposal sent') })
      onClose()
    },
    onError: (error) =>
      showToast({ kind: 'error', title: t('notSent', 'It could not be sent'), text: reasonOf(error) }),
    meta: { tellsFailure: true },
  })
  const hasContent = writtenItems(form.items).length > 0 || form.terms.trim() !== '' || form.html !== null
  return (
    <Dialog
      title={t('sendProposal', 'Send proposal')}
      action={{
        label: t('send', 'Send'),
        loading: send.isPending,
        onClick: () => {
          if (control.isReady(true, { hasContent, items: form.items, contact })) send.mutate()
        },
      }}
      onClose={onClose}
    >
      <SendingFields control={control} ways={['email', 'signature']} contact={contact} />
    </Dialog>
  )
}
