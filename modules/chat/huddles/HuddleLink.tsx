import { useQuery } from '@tanstack/react-query'
import { Navigate, useParams } from 'react-router'
import { isId } from '~/packages/core/isId'
import { backendClient } from '~/packages/db/backendClient'
import { addressOf } from '~/modules/chat/hosts/chatPlace'

/** A link to a huddle, by its id or the code of its room, leads to the conversation. */
export function HuddleLink() {
  const { id = '' } = useParams()
  const { data, isPending } = useQuery({
    queryKey: ['chat-huddles', 'link', id],
    queryFn: async () => {
      const huddles = backendClient.from('chat_huddles').select('channel_id, room:meetings!inner(meeting_code)')
      const { data: found } = await (isId(id) ? huddles.eq('id', id) : huddles.eq('room.meeting_code', id))
        .limit(1)
        .throwOnError()
      return found[0]?.channel_id ?? null
    },
  })
  return isPending ? null : <Navigate to={addressOf({ channelId: data ?? undefined })} replace />
}
