import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { reasonOf } from '~/shared/notices/reasonOf'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { askProposal, type Answered, type OpenedProposal } from './openedProposal'

type Props = { access: LinkAccess; proposal: OpenedProposal; onDeclined: () => void; onClose: () => void }

/** Says no to a proposal, with a reason if somebody likes to give one. */
export function DeclineDialog({ access, proposal, onDeclined, onClose }: Props) {
  const { t } = useTranslation('offer')
  const [reason, setReason] = useState('')
  const failed = t('declineFailed', 'Failed to decline proposal')
  const decline = useMutation({
    mutationFn: async () => {
      const answer = await askProposal<Answered>(access, 'decline', {
        reason: reason || null,
        signer: new URLSearchParams(location.search).get('signer'),
        verification_token_id: proposal.verification_token_id,
      })
      if (!answer.success) throw new Error(failed)
    },
    onSuccess: () => {
      showToast({ title: t('declined', 'Proposal declined') })
      onDeclined()
    },
    onError: (error) => {
      console.error('Error declining proposal:', error)
      showToast({ kind: 'error', title: reasonOf(error) || failed })
    },
    meta: { tellsFailure: true },
  })
  return (
    <Dialog
      title={t('declineTitle', 'Decline this proposal?')}
      action={{
        label: t('decline', 'Decline'),
        danger: true,
        loading: decline.isPending,
        onClick: () => decline.mutate(),
      }}
      onClose={onClose}
    >
      <Textarea
        label={t('reason', 'Reason')}
        help={t('reasonUse', '{{seller}} reads it', { seller: proposal.seller })}
        value={reason}
        onChange={setReason}
      />
    </Dialog>
  )
}
