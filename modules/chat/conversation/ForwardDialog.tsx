import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useUserId } from '~/packages/core/identity/useUserId'
import { Dialog } from '~/shared/ui/Dialog'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { showToast } from '~/shared/ui/showToast'
import { channelTitle, type People } from '~/modules/chat/channels/channel'
import { channelsQuery } from '~/modules/chat/channels/channelsData'
import type { ChatMessage } from '~/modules/chat/messages/chatMessage'
import { sendMessage } from '~/modules/chat/messages/sendMessage'

type Props = { message: ChatMessage; people: People; onClose: () => void }

/** Sends a message on to other conversations, with its files. */
export function ForwardDialog({ message, people, onClose }: Props) {
  const { t } = useTranslation('chat')
  const queryClient = useQueryClient()
  const userId = useUserId()
  const { data: channels = [] } = useQuery(channelsQuery(useWorkspaceId()))
  const [targets, setTargets] = useState<string[]>([])
  const forward = () => {
    const name = people.get(message.user_id)?.display_name
    const content = [name && `_Forwarded from ${name}:_`, message.content].filter(Boolean).join('\n\n')
    for (const channelId of targets) {
      void sendMessage(queryClient, userId, {
        channelId,
        content,
        files: [],
        attachments: message.attachments,
        isForwarded: true,
      })
    }
    onClose()
    showToast({
      title: t('message.forwarded', 'Message forwarded'),
      text: t('message.forwardedToChannels', {
        count: targets.length,
        defaultValue_one: 'To {{count}} conversation',
        defaultValue_other: 'To {{count}} conversations',
      }),
    })
  }
  const action = { label: t('forward', 'Forward'), onClick: forward, disabled: targets.length === 0 }
  return (
    <Dialog title={t('forwardMessage', 'Forward message')} size="sm" onClose={onClose} action={action}>
      <MultiSelect
        label={t('to', 'To')}
        value={targets}
        onChange={setTargets}
        options={channels.map((channel) => ({ value: channel.id, label: channelTitle(channel, userId, people) }))}
      />
    </Dialog>
  )
}
