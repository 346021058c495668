import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { formerMembersQuery } from '~/packages/core/people/membersData'
import { wholeName } from '~/packages/core/people/wholeName'
import { fetchProfilesByUserIds } from '~/packages/core/people/profilesData'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useChatHost } from '~/modules/chat/hosts/chatHost'
import { useChatPreferences } from '~/modules/chat/preferences/useChatPreferences'
import { firstNameIn } from '~/packages/core/people/spokenName'
import type { ChatPerson, People } from './channel'
import { channelsQuery } from './channelsData'

const statusColumns = [
  'user_id',
  'custom_status_emoji',
  'custom_status_text',
  'custom_status_expires_at',
  'first_name',
  'last_name',
] satisfies Parameters<typeof fetchProfilesByUserIds>[1]

const hasEnded = (end: string | null | undefined) => Boolean(end) && Date.parse(end ?? '') <= Date.now()

/** The colleagues by id, with the status that they have set, and after them those who have left. */
export function useChatPeople(): People {
  const workspaceId = useWorkspaceId()
  const { members } = useWorkspaceMembers()
  const { mode } = useChatPreferences().preferences.names
  // The list of the dock opens at once: it shows no status, and seldom somebody who has left.
  const { isDock, place } = useChatHost()
  const isBrief = isDock && !place.channelId && !place.view
  const { data: hasLeft = false } = useQuery({
    ...channelsQuery(workspaceId),
    enabled: false,
    select: (channels) => {
      const known = new Set(members.map(({ user_id }) => user_id))
      return channels.some(({ people }) => people.some((id) => !known.has(id)))
    },
  })
  const { data: statuses } = useQuery({
    queryKey: ['chat-statuses', workspaceId, members.length],
    queryFn: () =>
      fetchProfilesByUserIds(
        members.map(({ user_id }) => user_id),
        statusColumns,
      ),
    enabled: members.length > 0 && (!isBrief || mode === 'full_and_display'),
    staleTime: 60_000,
  })
  const { data: former } = useQuery({
    ...formerMembersQuery(workspaceId),
    enabled: workspaceId !== '' && (!isBrief || (hasLeft && members.length > 0)),
  })
  const { t } = useTranslation('chat')
  return useMemo(() => {
    // What is set by itself, during leave and in a huddle, is stored in English.
    const own = new Map([
      ['Away', t('status.away', 'Away')],
      ['In a huddle', t('status.huddle', 'In a huddle')],
    ])
    const known = new Map(statuses?.map((status) => [status.user_id, status]))
    const isFull = mode === 'full_and_display'
    const named = members.map(({ user_id, display_name, avatar_url }) => {
      const full = wholeName(known.get(user_id) ?? {})
      return { user_id, display_name: (isFull && full) || display_name, avatar_url }
    })
    const firstNames = named.map(({ display_name }) => firstNameIn(display_name))
    const isHere = new Set(members.map(({ user_id }) => user_id))
    const left = (former ?? []).filter(({ user_id, display_name }) => display_name && !isHere.has(user_id))
    return new Map<string, ChatPerson>([
      ...named.map((person): [string, ChatPerson] => {
        const first = firstNameIn(person.display_name)
        const isShared = firstNames.filter((name) => name === first).length > 1
        const { custom_status_emoji, custom_status_text, custom_status_expires_at } = known.get(person.user_id) ?? {}
        const [emoji, text] = hasEnded(custom_status_expires_at) ? [] : [custom_status_emoji, custom_status_text]
        return [
          person.user_id,
          {
            ...person,
            shortName: isFull || isShared ? person.display_name : first,
            ...((emoji || text) && { status: { emoji: emoji ?? '', text: (text && own.get(text)) ?? text ?? '' } }),
          },
        ]
      }),
      ...left.map((person): [string, ChatPerson] => [
        person.user_id,
        { ...person, shortName: person.display_name, hasLeft: true },
      ]),
    ])
  }, [members, former, statuses, mode, t])
}
