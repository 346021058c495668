/*
 * Creates a channel, or turns an existing conversation into a private one when it is given. The
 * form holds the values and checks the name; create then writes, refreshes the channel queries,
 * closes the dialog and opens the result, in that order. Refusals meant for the person end up at
 * the name field, other failures in a notice.
 */
import { useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { normalizeBackendError } from '~/packages/db/backendError'
import { showFailure } from '~/shared/notices/showFailure'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { useForm } from '~/shared/records/useForm'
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
  // Oneself is not offered as a choice.
  const colleagues = useWorkspacePeople().filter(({ id }) => id !== userId)
  /** Sent twice, it is one channel. */
  const [id] = useState(() => crypto.randomUUID())
  // A name of spaces only counts as missing, since it is trimmed for the check. The values are
  // passed on as typed.
  const { values, field, check } = useForm(
    { name: '', description: '', type: 'public' as 'public' | 'private', people: [] as string[] },
    (typed) => ({ name: !typed.name.trim() && t('nameMissing', 'Give the channel a name') }),
  )
  const name = field('name')
  /** What the backend refuses, until another name is typed. */
  const [refusal, setRefusal] = useState<string>()
  const [isBusy, setBusy] = useState(false)

  // The button shows as loading from the check until the end, whatever the outcome.
  const create = async () => {
    if (!check()) return
    setBusy(true)
    try {
      // A conversion passes only name and description: type and people are not asked for then, and
      // the conversation keeps its own id.
      if (conversation) await turnIntoChannel(conversation.id, values.name, values.description)
      else await createChannel({ id, workspaceId, ...values })
      // Awaited before the channel is opened, so that mounted lists under this key have fetched
      // again and can know the new channel.
      await queryClient.invalidateQueries({ queryKey: ['chat-channels'] })
      onClose()
      // The dialog is closed by now. A conversion opens the conversation's id, a new channel the
      // one made on mounting.
      await open({ channelId: conversation?.id ?? id })
    } catch (error) {
      const { code, message } = normalizeBackendError(error)
      // P0001 is what Postgres reports for an exception raised in a function without a code of its
      // own. Its message is shown at the name field, and the dialog stays open for a correction.
      if (code === 'P0001') setRefusal(message)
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
          {...name}
          maxLength={80}
          placeholder={t('channelExample', 'project-name')}
          problem={refusal ?? name.problem}
          onChange={(value) => {
            // The refusal takes precedence over the form's own problem in the field, so left in
            // place it would still stand there beside a new name.
            setRefusal(undefined)
            // Lists such as ChannelSelect put the sign before the name themselves. "#team" becomes
            // "team"; a "#" further inside stays.
            name.onChange(value.replace(/^#/, ''))
          }}
        />
        <TextField {...field('description')} label={t('channelAbout', 'What it is about')} />
        {!conversation && (
          <>
            <SegmentedRadioGroup
              {...field('type')}
              label={t('whoReads', 'Who can read it')}
              options={[
                { value: 'public', label: t('everyone', 'Everyone') },
                { value: 'private', label: t('onlyMembers', 'Only its members') },
              ]}
            />
            <PersonPicker
              {...field('people')}
              label={t('people', 'People')}
              help={
                values.type === 'public'
                  ? t('peopleHelp', 'Without a choice everyone in the workspace is added.')
                  : undefined
              }
              multiple
              people={colleagues}
            />
          </>
        )}
      </div>
    </Dialog>
  )
}
