/*
 * Lets the person choose one or more colleagues and passes them to writeTo, which begins or finds
 * the conversation. The choice, the group name and the busy state live here and are gone once the
 * dialog is unmounted.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { Dialog } from '~/shared/ui/Dialog'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { TextField } from '~/shared/ui/TextField'
import { useChannelActions } from './useChannelActions'

/** Begins a conversation, or opens the one that these people have. */
export function NewMessageDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('chat')
  const userId = useUserId()
  const { writeTo } = useChannelActions()
  const colleagues = useWorkspacePeople().filter(({ id }) => id !== userId)
  const [people, setPeople] = useState<string[]>([])
  const [groupName, setGroupName] = useState('')
  const [isBusy, setBusy] = useState(false)
  // Oneself is not among the chosen, so two of them make three people, the same bound as isGroup
  // in channel.ts.
  const isGroup = people.length > 1
  const start = async () => {
    setBusy(true)
    // A name typed for a group is not sent if the choice has since shrunk to one person. On a
    // falsy result the dialog stays open with the choice intact.
    if (await writeTo(people, isGroup ? groupName : undefined)) onClose()
    setBusy(false)
  }
  const action = {
    label: t('write', 'Write'),
    onClick: () => void start(),
    loading: isBusy,
    disabled: people.length === 0,
  }
  return (
    <Dialog title={t('dm.title', 'New Message')} size="sm" onClose={onClose} action={action}>
      <div className="grid gap-4">
        <PersonPicker
          label={t('to', 'To')}
          multiple
          closesOnChoice
          people={colleagues}
          value={people}
          onChange={setPeople}
        />
        {isGroup && (
          <TextField
            label={t('dm.groupName', 'Group name')}
            help={t('dm.groupNameHelp', 'If you want one')}
            value={groupName}
            onChange={setGroupName}
            maxLength={80}
          />
        )}
      </div>
    </Dialog>
  )
}
