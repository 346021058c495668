/*
 * Sends the text of one job ad to a webhook address that the user enters, by way of the backend
 * function send-job-ad. The submit step stops a blank address before the mutation starts. The
 * mutation then either confirms and closes the dialog, or shows the reason and leaves it open.
 */
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import type { Requisition } from '~/modules/people/recruitment/recruitment'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { jobBoards } from '~/packages/core/people/recruitment'
import { callFunction } from '~/packages/db/callFunction'
import { reasonOf } from '~/shared/notices/reasonOf'
import { Dialog } from '~/shared/ui/Dialog'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'

/** Hands one ad to an automation outside, which puts it where it belongs. */
export function ZapierDialog({ job, onClose }: { job: Requisition; onClose: () => void }) {
  const { t } = useTranslation('recruitment')
  // Begins with the first job board, so the list must have at least one entry.
  const [board, setBoard] = useState<string>(jobBoards[0].id)
  const [address, setAddress] = useState('')
  // The messages show the name of the board, while the state holds its id. An id that is not in
  // the list gives an empty name.
  const platform = jobBoards.find(({ id }) => id === board)?.name ?? ''
  // The address is trimmed here again, since the state keeps it as typed. A job without an ad
  // sends an empty string.
  const send = useMutation({
    mutationFn: () =>
      callFunction('send-job-ad', {
        to: 'webhook',
        workspaceId: job.workspace_id,
        requisitionId: job.id,
        address: address.trim(),
        adContent: job.ad_content ?? '',
      }),
    onSuccess: () => {
      showToast({
        title: t('zapier.sent', 'Ad sent to {{platform}} via Zapier. Check your Zap history to confirm.', { platform }),
      })
      onClose()
    },
    // The dialog is not closed here, so the address stays in the field for another try.
    onError: (error) =>
      showToast({
        kind: 'error',
        title: t('zapier.failed', 'Failed to send to {{platform}}: {{message}}', {
          platform,
          message: reasonOf(error),
        }),
      }),
    meta: { tellsFailure: true },
  })
  const submit = () => {
    // An address of blanks counts as none: no call is made, and a message asks for it instead.
    if (address.trim()) return send.mutate()
    showToast({
      kind: 'error',
      title: t('zapier.noAddress', 'Please enter your {{platform}} Zapier webhook URL', { platform }),
    })
  }
  return (
    <Dialog
      title={t('zapier.title', 'Send “{{name}}” to Zapier', { name: job.title })}
      onClose={onClose}
      action={{ label: t('zapier.send', 'Send ad'), loading: send.isPending, onClick: submit }}
    >
      <div className="grid gap-4">
        <Select
          label={t('zapier.platform', 'Where the ad will appear')}
          options={jobBoards.map(({ id, name }) => ({ value: id as string, label: name }))}
          value={board}
          onChange={setBoard}
        />
        <TextField
          type="url"
          label={t('zapier.address', 'Address of the Zapier webhook')}
          placeholder="https://hooks.zapier.com/…"
          value={address}
          onChange={setAddress}
        />
      </div>
    </Dialog>
  )
}
