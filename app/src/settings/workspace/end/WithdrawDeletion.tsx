import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { ConfirmDialog } from '~/shared/ui/ConfirmDialog'
import { showToast } from '~/shared/ui/showToast'
import { cancelWorkspaceDeletion } from './workspaceDeletion'

export function WithdrawDeletion({ workspaceId, onDone }: { workspaceId: string; onDone?: () => void }) {
  const { t } = useTranslation('ui-settings')
  const queryClient = useQueryClient()
  const [isAsking, setAsking] = useState(false)
  const withdraw = useMutation({
    mutationFn: () => cancelWorkspaceDeletion(workspaceId),
    meta: { failureTitle: t('workspace.dangerZone.failedToCancel', 'Failed to cancel') },
    onSuccess: () => {
      showToast({ title: t('i18n.pendingDeletionRequestCancelled', 'Pending deletion request cancelled') })
      onDone?.()
    },
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['workspace-deletion'] }),
  })
  return (
    <>
      <Button loading={withdraw.isPending} onClick={() => setAsking(true)}>
        {t('workspace.dangerZone.withdraw', 'Keep workspace')}
      </Button>
      <ConfirmDialog
        isOpen={isAsking}
        danger={false}
        title={t('workspace.dangerZone.cancelPendingConfirm', 'Cancel the pending deletion request?')}
        text={t('workspace.dangerZone.withdrawText', 'The workspace then stays as it is.')}
        action={t('workspace.dangerZone.withdraw', 'Keep workspace')}
        onConfirm={() => {
          setAsking(false)
          withdraw.mutate()
        }}
        onClose={() => setAsking(false)}
      />
    </>
  )
}
