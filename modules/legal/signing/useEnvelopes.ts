import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { createEnvelope, type NewEnvelope } from '~/modules/legal/services/signing/createEnvelope'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'
import {
  deleteEnvelopes,
  envelopeQueries,
  recallEnvelope,
  sendEnvelope,
  updateEnvelope,
  type EnvelopeSigner,
  type WholeEnvelope,
} from './envelopesData'

/** What one does with envelopes; every list of them follows. */
export function useEnvelopes() {
  const { t } = useTranslation('esignature')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const refresh = () => Promise.all(envelopeQueries.map((name) => queryClient.invalidateQueries({ queryKey: [name] })))
  const after = async <Answer>(work: Promise<Answer>): Promise<Answer> => {
    try {
      return await work
    } finally {
      void refresh()
    }
  }

  const recall = useMutation({
    mutationFn: ({ id, reason }: { id: string; reason: string }) => recallEnvelope(id, reason),
    onSuccess: () => showToast({ title: t('recalledToast', 'Recalled. Its links are closed') }),
    onSettled: refresh,
    meta: { failureTitle: t('notRecalled', 'The envelope could not be recalled') },
  })
  const remove = useMutation({
    mutationFn: (ids: string[]) => deleteEnvelopes(ids),
    onSuccess: (count) => showToast({ title: t('deleted', '{{count}} deleted', { count }) }),
    onSettled: refresh,
    meta: { failureTitle: t('notDeleted', 'Nothing was deleted') },
  })
  async function askToDelete(envelopes: { id: string; name: string }[], onDeleted?: () => void): Promise<void> {
    const [first, ...others] = envelopes
    const isSure = await askToConfirm({
      title:
        first && others.length === 0
          ? t('deleteOne', 'Delete “{{name}}”?', { name: first.name })
          : t('deleteMany', 'Delete {{count}} envelopes?', { count: envelopes.length }),
      text: t('deleteText', 'It is deleted permanently, with its history.'),
      action: t('common:delete', 'Delete'),
    })
    if (isSure)
      remove.mutate(
        envelopes.map(({ id }) => id),
        { onSuccess: onDeleted },
      )
  }
  const remind = useMutation({
    mutationFn: ({ envelope, signer }: { envelope: WholeEnvelope; signer: EnvelopeSigner }) =>
      callFunction('send-reminder-email', { envelopeId: envelope.id, signerId: signer.id }),
    onSuccess: (_, { signer }) =>
      showToast({ title: t('reminderSent', 'Reminder sent to {{name}}', { name: signer.name }) }),
    onSettled: refresh,
    meta: { failureTitle: t('envelopeDetails.toasts.failedToSendReminder', 'Failed to send reminder') },
  })

  return {
    createEnvelope: (envelope: NewEnvelope) => after(createEnvelope(workspaceId, envelope)),
    updateEnvelope: (change: Parameters<typeof updateEnvelope>[0]) => after(updateEnvelope(change)),
    sendEnvelope: (...sending: Parameters<typeof sendEnvelope>) => after(sendEnvelope(...sending)),
    recall,
    askToDelete,
    remind,
    refresh,
  }
}
