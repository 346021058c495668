import { useQuery } from '@tanstack/react-query'
import { Suspense } from 'react'
import { MeetingDialog } from '~/modules/meetings/services/MeetingDialog'
import { useUserId } from '~/packages/core/identity/useUserId'
import type { ChatChannel, People } from '~/modules/chat/channels/channel'
import { channelMembersQuery } from '~/modules/chat/channels/channelsData'

/** Where more belong to a conversation, one chooses who comes. */
const most = 40

type Props = { channel: ChatChannel; people: People; onClose: () => void }

/** Plans a meeting with the people of a conversation. */
export function PlanMeeting({ channel, people, onClose }: Props) {
  const userId = useUserId()
  const members = useQuery(channelMembersQuery(channel))
  if (members.isLoading) return null
  const others = (members.data ?? []).flatMap(({ user_id: id }) =>
    id !== userId && people.get(id)?.hasLeft === undefined ? [id] : [],
  )
  return (
    <Suspense fallback={null}>
      <MeetingDialog id="new" people={others.length > most ? [] : others} onClose={onClose} />
    </Suspense>
  )
}
