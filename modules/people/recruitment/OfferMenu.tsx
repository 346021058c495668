import { useMutation } from '@tanstack/react-query'
import { Check, FileText, Send, Trash2, X } from 'lucide-react'
import { useState } from 'react'
import { ContractDialog } from '~/shared/people/ContractDialog'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { showToast } from '~/shared/ui/showToast'

type Props = { offer: { id: string; status: string; envelope_id: string | null }; name: string; job: string }

/** What can be done with an offer: read it, send a draft, and note what the candidate has answered. */
export function OfferMenu({ offer: { id, status, envelope_id }, name, job }: Props) {
  const { t } = useTranslation('recruitment')
  const refresh = useTableRefresh()
  const [letter, setLetter] = useState<string>()
  const title = t('offer.documentName', 'Offer for {{name}}', { name })
  const onSettled = () => refresh('candidate_offers')
  const read = useMutation({
    mutationFn: async () => {
      const { data } = await backendClient
        .from('candidate_offers')
        .select('letter_html')
        .eq('id', id)
        .single()
        .throwOnError()
      setLetter(data.letter_html ?? '')
    },
    meta: { failureTitle: t('offer.notRead', 'The letter could not be opened') },
  })
  const send = useMutation({
    mutationFn: () =>
      callFunction('send-offer', {
        offerId: id,
        subject: t('offer.subject', 'Offer: {{position}}', { position: job }),
      }),
    onSuccess: () => showToast({ title: t('offer.sent', 'Offer sent') }),
    onSettled,
    meta: { failureTitle: t('offer.notSent', 'Failed to send offer') },
  })
  const answer = useMutation({
    mutationFn: (answered: 'accepted' | 'declined') => changeRow('candidate_offers', id, { status: answered }),
    onSettled,
    meta: { failureTitle: t('offer.notChanged', 'The offer could not be changed') },
  })
  const remove = useMutation({
    mutationFn: () => deleteRow('candidate_offers', id),
    onSettled,
    meta: { failureTitle: t('job.notDeleted', 'Failed to delete') },
  })
  const ask = async () => {
    const isSure = await askToConfirm({
      title: t('job.deleteTitle', 'Delete “{{name}}”?', { name: title }),
      text: t('offer.deleteText', 'This cannot be undone.'),
      action: t('common:delete', 'Delete'),
      danger: true,
    })
    if (isSure) remove.mutate()
  }
  // What goes out for signature is sent, and answered, there.
  const isByMail = !envelope_id
  return (
    <>
      <MoreMenu
        name={title}
        loading={send.isPending}
        entries={[
          { label: t('offer.read', 'Read the letter'), icon: FileText, onSelect: () => read.mutate() },
          status === 'draft' &&
            isByMail && { label: t('offer.send', 'Send by email'), icon: Send, onSelect: () => send.mutate() },
          status === 'sent' &&
            isByMail && {
              label: t('offer.accepted', 'Mark as accepted'),
              icon: Check,
              onSelect: () => answer.mutate('accepted'),
            },
          status === 'sent' &&
            isByMail && {
              label: t('offer.declined', 'Mark as declined'),
              icon: X,
              onSelect: () => answer.mutate('declined'),
            },
          status === 'draft' && 'line',
          status === 'draft' && {
            label: t('common:delete', 'Delete'),
            icon: Trash2,
            danger: true,
            onSelect: () => void ask(),
          },
        ]}
      />
      {letter !== undefined && (
        <ContractDialog
          contract={{ title, html_content: letter }}
          onSave={
            status === 'draft' && isByMail
              ? (letter_html) => changeRow('candidate_offers', id, { letter_html })
              : undefined
          }
          onClose={() => setLetter(undefined)}
        />
      )}
    </>
  )
}
