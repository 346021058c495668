/*
 * Two dialogs that ask before a workspace is taken out of use: one suspends a whole list of
 * workspaces, the other deletes a single one. Both keep an optional reason in local state, hand it
 * to a mutation from useWorkspaceActions when the danger button is pressed, and close only after
 * that mutation has succeeded. Deleting also stays locked until the typed name matches.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { confirmNameMatches } from '~/packages/core/workspace/confirmName'
import { useWorkspaceActions } from './useWorkspaceActions'

type Named = { id: string; name: string }

/** Closes workspaces for their members until somebody reactivates them. */
export function SuspendDialog({ workspaces, onClose }: { workspaces: Named[]; onClose: () => void }) {
  const { t } = useTranslation('admin')
  const [reason, setReason] = useState('')
  const { suspend } = useWorkspaceActions()
  // The reason is trimmed, and one of only blanks goes out as null: " spam " is sent as "spam", "
  // " as no reason at all. The empty second handler swallows a rejection, so a failure leaves the
  // dialog open with the reason still in its field.
  const save = () => suspend.mutateAsync({ workspaces, reason: reason.trim() || null }).then(onClose, () => {})
  return (
    <Dialog
      size="sm"
      title={
        workspaces.length === 1
          ? t('workspaces.suspendOne', 'Suspend {{name}}?', { name: workspaces[0]?.name })
          : t('workspaces.suspendSome', 'Suspend {{count}} workspaces?', { count: workspaces.length })
      }
      text={t(
        'workspaces.suspendText',
        'Members cannot work there until you reactivate it. Until then its website, shop and links are closed, too, and its ads are paused. Nothing is lost.',
      )}
      onClose={onClose}
      action={{
        label: t('workspaces.suspend', 'Suspend'),
        onClick: () => void save(),
        loading: suspend.isPending,
        danger: true,
      }}
    >
      <Textarea
        label={t('workspaces.reason', 'Reason')}
        help={t('workspaces.reasonHelp', 'Only the people who run the platform read it')}
        value={reason}
        onChange={setReason}
      />
    </Dialog>
  )
}

/** Deletes a workspace once its name is typed. It can be restored from "Deleted". */
export function DeleteWorkspaceDialog({ workspace, onClose }: { workspace: Named; onClose: () => void }) {
  const { t } = useTranslation('admin')
  // Starts empty, so that the name has to be entered by hand before confirmNameMatches can unlock
  // the button.
  const [typed, setTyped] = useState('')
  const [reason, setReason] = useState('')
  const { remove } = useWorkspaceActions()
  // The name is not compared again here. The disabled flag of the action does that, so any further
  // way to call this function needs the same check.
  const save = () => remove.mutateAsync({ workspace, reason: reason.trim() || null }).then(onClose, () => {})
  return (
    <Dialog
      size="sm"
      title={t('workspaces.deleteAsk', 'Delete {{name}}?', { name: workspace.name })}
      text={t('workspaces.deleteText', 'Its members lose access at once. You can restore it from Deleted.')}
      onClose={onClose}
      action={{
        label: t('workspaces.delete', 'Delete workspace'),
        onClick: () => void save(),
        loading: remove.isPending,
        disabled: !confirmNameMatches(typed, workspace.name),
        danger: true,
      }}
    >
      <div className="grid gap-4">
        <TextField
          label={t('workspaces.typeName', 'Type “{{name}}” to confirm', { name: workspace.name })}
          value={typed}
          onChange={setTyped}
          autoComplete="off"
        />
        <Textarea label={t('workspaces.reason', 'Reason')} value={reason} onChange={setReason} />
      </div>
    </Dialog>
  )
}
