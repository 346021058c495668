import { useQuery } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { usePresentPeople } from '~/packages/core/people/usePresentPeople'
import type { ChatChannel } from '~/modules/chat/channels/channel'
import { channelMembersQuery } from '~/modules/chat/channels/channelsData'

/** Says how many "@here" calls just now, once somebody wants to know. */
export function usePresentMembers(channel: ChatChannel, isAsked = true): string {
  const { t } = useTranslation('chat')
  const userId = useUserId()
  const present = usePresentPeople()
  const { data: members } = useQuery({ ...channelMembersQuery(channel), enabled: isAsked })
  const called = members?.filter(({ user_id: id }) => id !== userId && present.has(id))
  return called
    ? t('everyoneOnlineCount', 'Everyone who is here now ({{number}})', { number: called.length })
    : t('everyoneOnline', 'Notifies all online members')
}

export const WhoIsHere = ({ channel }: { channel: ChatChannel }) => usePresentMembers(channel)
