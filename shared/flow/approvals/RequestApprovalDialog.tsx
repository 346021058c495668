import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { requestApproval, type ApprovalWish } from './approvalByEntity'
import { refreshApprovals } from './approvalsData'

type Props = Omit<ApprovalWish, 'workspaceId' | 'userId' | 'message'> & { onClose: () => void }

/** Asks whoever decides about a record to allow something. */
export function RequestApprovalDialog({ onClose, ...wish }: Props) {
  const { t } = useTranslation('common')
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  const queryClient = useQueryClient()
  const [message, setMessage] = useState('')
  const request = useMutation({
    mutationFn: () => requestApproval({ ...wish, workspaceId, userId, message }),
    onSuccess: () => {
      void refreshApprovals(queryClient)
      showToast({
        title: t('approval.requested', 'Approval requested'),
        text: t('approval.requestedText', 'You are told as soon as somebody has decided'),
      })
      onClose()
    },
    meta: { failureTitle: t('approval.notRequested', 'The approval could not be requested') },
  })
  return (
    <Dialog
      size="sm"
      title={t('approval.request', 'Request approval')}
      text={t('approval.requestText', '{{name}} needs an approval first.', { name: wish.name })}
      onClose={onClose}
      action={{
        label: t('approval.request', 'Request approval'),
        loading: request.isPending,
        onClick: () => request.mutate(),
      }}
    >
      <Textarea
        label={t('approval.message', 'What do you need it for?')}
        maxLength={1000}
        value={message}
        onChange={setMessage}
      />
    </Dialog>
  )
}
