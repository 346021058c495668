import { useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { normalizeBackendError } from '~/packages/db/backendError'
import { showFailure } from '~/shared/notices/showFailure'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { Dialog } from '~/shared/ui/Dialog'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { TextField } from '~/shared/ui/TextField'
import { useChatHost } from '~/modules/chat/hosts/chatHost'
import type { ChatChannel } from './channel'
import { createChannel, turnIntoChannel } from './channelsData'

type Props = {
  onClose: () => void
  /** A conversation that becomes a private channel. */
  conversation?: ChatChannel
}

export function NewChannelDialog({ onClose, conversation }: Props) {
  const { t } = useTranslation('chat')
  const { open } = useChatHost()
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const colleagues = useWorkspacePeople().filter(({ id }) => id !== userId)
  /** Sent twice, it is one channel. */
  const [id] = useState(() => crypto.randomUUID())
  const [name, setName] = useState('')
  const [description, setDescription] = useState('')
  const [type, setType] = useState<'public' | 'private'>('public')
  const [people, setPeople] = useState<string[]>([])
  const [problem, setProblem] = useState<string>()
  const [isBusy, setBusy] = useState(false)

  const create = async () => {
    if (!name.trim()) return setProblem(t('nameMissing', 'Give the channel a name'))
    setBusy(true)
    try {
      if (conversation) await turnIntoChannel(conversation.id, name)
      else await createChannel({ id, workspaceId, name, description, type, people })
      await queryClient.invalidateQueries({ queryKey: ['chat-channels'] })
      onClose()
      await open({ channelId: conversation?.id ?? id })
    } catch (error) {
      const { code, message } = normalizeBackendError(error)
      if (code === 'P0001') setProblem(message)
      else showFailure(error)
    } finally {
      setBusy(false)
    }
  }
  const action = conversation
    ? t('turnIntoChannel', 'Turn into a private channel')
    : t('createChannel', 'Create channel')
  return (
    <Dialog title={action} onClose={onClose} action={{ label: action, onClick: () => void create(), loading: isBusy }}>
      <div className="grid gap-4">
        <TextField
          label={t('channelName', 'Name')}
          required
          value={name}
          maxLength={80}
          placeholder="kiln-repair"
          problem={problem}
          onChange={(value) => {
            setProblem(undefined)
            setName(value.replace(/^#/, ''))
          }}
        />
        {!conversation && (
          <>
            <TextField label={t('channelAbout', 'What it is about')} value={description} onChange={setDescription} />
            <SegmentedRadioGroup
              label={t('whoReads', 'Who can read it')}
              value={type}
              onChange={setType}
              options={[
                { value: 'public', label: t('everyone', 'Everyone') },
                { value: 'private', label: t('onlyMembers', 'Only its members') },
              ]}
            />
            <PersonPicker
              label={t('people', 'People')}
              help={
                type === 'public' ? t('peopleHelp', 'Without a choice everyone in the workspace is added.') : undefined
              }
              multiple
              people={colleagues}
              value={people}
              onChange={setPeople}
            />
          </>
        )}
      </div>
    </Dialog>
  )
}
