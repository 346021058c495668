import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { changeRow } from '~/shared/records/changeRow'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { Textarea } from '~/shared/ui/Textarea'
import type { TaskDetails } from './taskDetailsData'

/** Says no to somebody who asked for an asset. The reason stands among the comments, where they can answer. */
export function DeclineRequest({ task }: { task: TaskDetails }) {
  const { t } = useTranslation('studio')
  const [isOpen, setOpen] = useState(false)
  const userId = useUserId()
  if (['done', 'rejected', 'draft'].includes(task.status) || task.created_by === userId) return null
  return (
    <>
      <Button size="sm" onClick={() => setOpen(true)}>
        {t('requestHub.decline', 'Decline')}
      </Button>
      {isOpen && <Reason task={task} onClose={() => setOpen(false)} />}
    </>
  )
}

function Reason({ task, onClose }: { task: TaskDetails; onClose: () => void }) {
  const { t } = useTranslation('studio')
  const refresh = useTableRefresh()
  const [commentId] = useState(() => crypto.randomUUID())
  const { values, field, check } = useForm({ reason: '' }, ({ reason }) => ({
    reason: !reason.trim() && t('requestHub.noReason', 'Say why'),
  }))
  const decline = useMutation({
    mutationFn: async () => {
      const content = `<p>${escapeMarkup(values.reason.trim()).replaceAll('\n', '<br>')}</p>`
      const row = { id: commentId, workspace_id: task.workspace_id, task_id: task.id, content }
      // Tried again, it says so once.
      await backendClient.from('hub_task_comments').upsert(row).throwOnError()
      await changeRow('hub_tasks', task.id, { status: 'rejected' })
    },
    onSuccess: onClose,
    onSettled: () => refresh('hub_tasks', 'hub_task_comments'),
    meta: { failureTitle: t('requestHub.notDeclined', 'The request could not be declined') },
  })
  return (
    <Dialog
      size="sm"
      title={t('requestHub.declineTitle', 'Decline “{{title}}”', { title: task.title })}
      onClose={onClose}
      action={{
        label: t('requestHub.decline', 'Decline'),
        loading: decline.isPending,
        onClick: () => check() && decline.mutate(),
      }}
    >
      <Textarea
        {...field('reason')}
        required
        label={t('requestHub.reason', 'Reason')}
        help={t('requestHub.reasonRead', 'Who asked reads it')}
      />
    </Dialog>
  )
}
