import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useUserId } from '~/packages/core/identity/useUserId'
import { Dialog } from '~/shared/ui/Dialog'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { showToast } from '~/shared/ui/showToast'
import { channelTitle, isLeftBehind, type People } from '~/modules/chat/channels/channel'
import { channelsQuery } from '~/modules/chat/channels/channelsData'
import type { ChatMessage } from '~/modules/chat/messages/chatMessage'
import { sendMessage } from '~/modules/chat/messages/sendMessage'

type Props = { message: ChatMessage; people: People; onClose: () => void }

/** Sends a message on to other conversations, with its files. */
export function ForwardDialog({ message, people, onClose }: Props) {
  const { t, i18n } = useTranslation('chat')
  const queryClient = useQueryClient()
  const userId = useUserId()
  const { data: channels = [] } = useQuery(channelsQuery(useWorkspaceId()))
  const [targets, setTargets] = useState<string[]>([])
  const [isSending, setSending] = useState(false)
  const titleOf = (id: string) => {
    const channel = channels.find((one) => one.id === id)
    return channel ? channelTitle(channel, userId, people) : ''
  }
  const forward = async () => {
    setSending(true)
    const name = people.get(message.user_id)?.display_name
    const content = [name && `_${t('message.forwardedFrom', 'Forwarded from {{name}}:', { name })}_`, message.content]
      .filter(Boolean)
      .join('\n\n')
    const { attachments, event_timestamps: times } = message
    const outcomes = await Promise.all(
      targets.map((channelId) =>
        sendMessage(queryClient, userId, { channelId, content, files: [], attachments, times, isForwarded: true }),
      ),
    )
    onClose()
    const refused = targets.filter((_, place) => outcomes[place] === 'failed')
    const count = targets.length - refused.length
    if (count > 0) {
      showToast({
        title: outcomes.includes('waiting')
          ? t('waits', 'Will be sent when you are back online')
          : t('message.forwarded', 'Message forwarded'),
        text: t('message.forwardedToChannels', {
          count,
          defaultValue_one: 'To {{count}} conversation',
          defaultValue_other: 'To {{count}} conversations',
        }),
      })
    }
    if (refused.length === 0) return
    showToast({
      kind: 'error',
      title: t('message.forwardFailed', 'Failed to forward message'),
      text: t('message.refusedBy', 'To {{names}}', {
        names: new Intl.ListFormat(i18n.language).format(refused.map(titleOf)),
      }),
    })
  }
  const action = {
    label: t('forward', 'Forward'),
    onClick: () => void forward(),
    loading: isSending,
    disabled: targets.length === 0,
  }
  return (
    <Dialog title={t('forwardMessage', 'Forward message')} size="sm" onClose={onClose} action={action}>
      <MultiSelect
        label={t('to', 'To')}
        value={targets}
        onChange={setTargets}
        options={channels
          .filter((channel) => !isLeftBehind(channel, userId, people))
          .map(({ id }) => ({ value: id, label: titleOf(id) }))}
      />
    </Dialog>
  )
}
