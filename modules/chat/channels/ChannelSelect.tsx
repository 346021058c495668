/*
 * Offers the person's conversations in a combobox, with the channel id as the value. The query
 * supplies the channels, sortChannels groups them and channelTitle names them; the choice itself
 * is held by the caller.
 */
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Combobox } from '~/shared/ui/Combobox'
import { channelTitle, sortChannels } from './channel'
import { channelsQuery } from './channelsData'
import { useChatPeople } from './useChatPeople'

type Props = { label: string; value: string | null; onChange: (channelId: string | null) => void; problem?: string }

/** One of the conversations that the person is in. */
export function ChannelSelect({ label, value, onChange, problem }: Props) {
  const { t } = useTranslation('chat')
  const userId = useUserId()
  const people = useChatPeople()
  const { data: channels = [] } = useQuery(channelsQuery(useWorkspaceId()))
  const titleOf = (channel: (typeof channels)[number]) => channelTitle(channel, userId, people)
  // The groups are joined as starred, channels, conversations. A starred one appears once, since
  // sortChannels leaves it out of the other two, and a hidden one appears only if it is starred.
  const { starred, channels: rooms, direct } = sortChannels(channels, titleOf)
  return (
    <Combobox
      label={label}
      placeholder={t('chooseConversation', 'Choose a conversation')}
      options={[...starred, ...rooms, ...direct].map((channel) => ({
        value: channel.id,
        label: `${channel.type === 'direct' ? '' : '#'}${titleOf(channel)}`,
      }))}
      value={value}
      onChange={onChange}
      problem={problem}
    />
  )
}
