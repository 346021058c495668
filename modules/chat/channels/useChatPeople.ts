import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { fetchProfilesByUserIds } from '~/packages/core/people/profilesData'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { firstWord, type People } from './channel'

const statusColumns = [
  'user_id',
  'custom_status_emoji',
  'custom_status_text',
  'custom_status_expires_at',
] satisfies Parameters<typeof fetchProfilesByUserIds>[1]

/** Those that have not ended. */
async function fetchStatuses(userIds: string[]) {
  const statuses = await fetchProfilesByUserIds(userIds, statusColumns)
  return statuses.filter(({ custom_status_expires_at: end }) => !end || Date.parse(end) > Date.now())
}

/** The colleagues by id, with the status that they have set. */
export function useChatPeople(): People {
  const workspaceId = useWorkspaceId()
  const { members } = useWorkspaceMembers()
  const { data: statuses } = useQuery({
    queryKey: ['chat-statuses', workspaceId, members.length],
    queryFn: () => fetchStatuses(members.map(({ user_id }) => user_id)),
    enabled: members.length > 0,
    staleTime: 60_000,
  })
  return useMemo(() => {
    const firstNames = members.map(({ display_name }) => firstWord(display_name))
    const known = new Map(statuses?.map((status) => [status.user_id, status]))
    return new Map(
      members.map(({ user_id, display_name, avatar_url }) => {
        const first = firstWord(display_name)
        const isShared = firstNames.filter((name) => name === first).length > 1
        const { custom_status_emoji: emoji, custom_status_text: text } = known.get(user_id) ?? {}
        return [
          user_id,
          {
            user_id,
            display_name,
            avatar_url,
            shortName: isShared ? display_name : first,
            ...((emoji || text) && { status: { emoji: emoji ?? '', text: text ?? '' } }),
          },
        ]
      }),
    )
  }, [members, statuses])
}
