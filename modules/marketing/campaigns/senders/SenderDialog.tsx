/*
 * Adds a sender address or changes one, in the same dialog. The fields are checked first, then the
 * trimmed values are written under an id that stays the same while the dialog is open. After a
 * save the lists of senders are read again and the dialog closes.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isEmail } from '~/packages/core/people/isEmail'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'
import { keepSenderAddress, type SenderAddress } from './sendersData'

type Props = { sender?: SenderAddress; onClose: () => void }

/** An address from which campaigns come, with the name that readers see and where their answers go. */
export function SenderDialog({ sender, onClose }: Props) {
  const { t } = useTranslation('marketing')
  const workspace_id = useWorkspaceId()
  const queryClient = useQueryClient()
  // Drawn once for a new address and kept across renders. A fresh id at each save would turn a
  // repeated try into a second address.
  const [id] = useState(() => sender?.id ?? crypto.randomUUID())
  // Each rule gives false when the field is fine and a text when it is not. The answer address may
  // be empty, but if something is written there it must be an email address. The name has no rule.
  const { values, field, check } = useForm(
    { email: sender?.email ?? '', name: sender?.name ?? '', reply_to: sender?.reply_to ?? '' },
    ({ email, reply_to }) => ({
      email: !isEmail(email) && t('addressWrong', 'Enter an email address'),
      reply_to: reply_to.trim() !== '' && !isEmail(reply_to) && t('addressWrong', 'Enter an email address'),
    }),
  )
  const keep = useMutation({
    mutationFn: () =>
      keepSenderAddress({
        id,
        workspace_id,
        email: values.email.trim(),
        name: values.name.trim() || null,
        reply_to: values.reply_to.trim() || null,
      }),
    // Matches each query whose key begins this way, whatever workspace follows. The promise is
    // returned, so the button keeps loading until they have been read again.
    onSuccess: () => queryClient.invalidateQueries({ queryKey: ['campaign-senders'] }),
    meta: { failureTitle: t('senders.notSaved', 'The address could not be saved') },
  })
  // Nothing is sent while a field fails its check. Closing is given to this one call and runs
  // after the refresh above. On a failure it does not run, and the typed values stay.
  const submit = () => check() && keep.mutate(undefined, { onSuccess: onClose })
  return (
    <Dialog
      title={sender ? t('senders.change', 'Change address') : t('senders.add', 'Add address')}
      onClose={onClose}
      action={{ label: t('common:saveAlone', 'Save'), onClick: submit, loading: keep.isPending }}
    >
      <div className="grid gap-4">
        <TextField
          {...field('email')}
          label={t('senders.email', 'Address')}
          help={t('senders.emailHelp', 'At a domain that your workspace has verified')}
          inputMode="email"
          autoCapitalize="none"
        />
        <TextField {...field('name')} label={t('senderName', 'Name of the sender')} />
        <TextField
          {...field('reply_to')}
          label={t('replyTo', 'Replies go to')}
          help={t('senders.replyHelp', 'Leave it empty to get them at the same address')}
          inputMode="email"
          autoCapitalize="none"
        />
      </div>
    </Dialog>
  )
}
