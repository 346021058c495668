/*
 * Lists the people of a channel, with search, a filter by role and a menu on each row. The current
 * members arrive as props, while those who have left are fetched only once that filter is chosen.
 * Both sources pass through the same filter, sorting and row markup, so the rows have to cope with
 * either. What a menu entry does goes through useChannelActions; which entries appear depends on
 * the channel's type, its owner and the rights of the person looking. A direct conversation gets
 * the bare list, without search, filter or role tags.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { compareWords } from '~/packages/core/languages/compareWords'
import { Crown, Ellipsis, MessageSquare, UserMinus } from 'lucide-react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { Avatar } from '~/shared/ui/Avatar'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { holdsWords } from '~/shared/ui/optionSearch'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { Select } from '~/shared/ui/Select'
import { Tag } from '~/shared/ui/Tag'
import { type ChatChannel, ownerOf, type People } from './channel'
import { pastMembersQuery } from './channelsData'
import { useChannelActions } from './useChannelActions'

type Member = { user_id: string; role: string | null }
type Props = { channel: ChatChannel; members: Member[]; people: People; onClose: () => void }

/** Who is in a channel, with what can be done about each. */
export function ChannelPeople({ channel, members, people, onClose }: Props) {
  const { t } = useTranslation('chat')
  const userId = useUserId()
  const { isAdmin } = useCurrentWorkspace()
  const actions = useChannelActions()
  const isDirect = channel.type === 'direct'
  // Enough for removing people. Handing the channel over asks for more: a channel admin who is
  // neither its owner nor a workspace admin sees Remove but not that entry.
  const leads = isAdmin || channel.role === 'admin'
  // The owner_id in the settings comes before the creator, so the tag follows the settings where
  // they name someone.
  const owner = ownerOf(channel)
  const [typed, setTyped] = useState('')
  const [role, setRole] = useState<'everyone' | 'leaders' | 'members' | 'past'>('everyone')
  // Someone absent from people still needs a string here, as compareWords is given two names. This
  // one serves sorting only; the row shows "Former colleague" instead.
  const nameOf = ({ user_id: id }: Member) => people.get(id)?.display_name ?? '\uFFFF'
  const byName = (one: Member, other: Member) => compareWords(nameOf(one), nameOf(other))
  const isPast = role === 'past'
  // Disabled until the filter stands on past, so opening the list costs no request for former
  // members.
  const past = useQuery({ ...pastMembersQuery(channel), enabled: isPast })
  // Someone who left and came back could be in both lists; the set keeps current members out of
  // the past one.
  const isIn = new Set(members.map(({ user_id }) => user_id))
  const listed = isPast ? (past.data ?? []).filter(({ user_id }) => !isIn.has(user_id)) : members
  // Everyone and past skip the role test. Otherwise both sides must agree: an admin under
  // "members" gives true === false and is dropped, while a member whose role is null gives false
  // === false and stays.
  const shown = listed.filter(
    (member) =>
      (role === 'everyone' || isPast || (member.role === 'admin') === (role === 'leaders')) &&
      holdsWords(people.get(member.user_id)?.display_name ?? '', typed),
  )
  // Inside the map, role is that of the row's member and hides the chosen filter of the same name;
  // the filter is reached through isPast there.
  const list = (
    <ul>
      {shown.toSorted(byName).map(({ user_id: id, role }) => {
        const person = people.get(id)
        return (
          <li key={id} className="flex h-11 items-center gap-3 text-sm">
            <Avatar name={person?.display_name ?? '?'} url={person?.avatar_url} />
            <span className="min-w-0 flex-1 truncate">
              {person?.display_name ?? t('formerColleague', 'Former colleague')}
            </span>
            {!isDirect && id === owner && <Tag>{t('owner', 'Owner')}</Tag>}
            {!isDirect && id !== owner && role === 'admin' && <Tag>{t('admin', 'Admin')}</Tag>}
            {id !== userId && !person?.hasLeft && (
              <DropdownMenu
                align="end"
                trigger={
                  <IconButton
                    icon={Ellipsis}
                    size="sm"
                    label={t('moreAbout', 'More about {{name}}', { name: person?.display_name ?? '' })}
                  />
                }
                entries={[
                  {
                    label: t('writeMessage', 'Write a message'),
                    icon: MessageSquare,
                    // The list closes only when writeTo resolves to something truthy; otherwise it
                    // stays open for another try.
                    onSelect: () => void actions.writeTo([id]).then((isDone) => isDone && onClose()),
                  },
                  !isDirect &&
                    !isPast &&
                    (owner === userId || isAdmin) &&
                    id !== owner && {
                      label: t('handOver', 'Hand the channel over'),
                      icon: Crown,
                      // Offered to the owner and to workspace admins, never on the owner's own row
                      // nor for people who have left.
                      onSelect: () => void actions.handOver(channel, id),
                    },
                  !isDirect &&
                    !isPast &&
                    leads &&
                    !channel.is_default && {
                      label: t('remove', 'Remove'),
                      icon: UserMinus,
                      danger: true,
                      // A default channel has no such entry, whoever is looking.
                      onSelect: () => void actions.remove(channel, id),
                    },
                ]}
              />
            )}
          </li>
        )
      })}
    </ul>
  )
  // This return has to stay below the hooks, which must run in the same order on each render.
  // Without the controls, typed and role keep their first values, so a conversation lists all its
  // members.
  if (isDirect) return list
  // Stands for an empty search as well as for an empty filter. For past members QueryView wraps
  // it, so that it can handle the state of the query first.
  const found =
    shown.length > 0 ? list : <p className="py-2 text-sm text-muted-foreground">{t('nobodyFound', 'Nobody found')}</p>
  return (
    <div className="grid gap-2">
      <div className="grid grid-cols-2 gap-2">
        <SearchField label={t('searchMembers', 'Search people')} value={typed} onChange={setTyped} />
        <Select
          label={t('whichMembers', 'Whom to show')}
          hideLabel
          value={role}
          onChange={setRole}
          options={[
            { value: 'everyone', label: t('filterEveryone', 'Everyone') },
            { value: 'leaders', label: t('filterManagers', 'Who leads it') },
            { value: 'members', label: t('filterMembers', 'Members') },
            { value: 'past', label: t('filterPast', 'Have left') },
          ]}
        />
      </div>
      {isPast ? (
        <QueryView query={past} size="inline">
          {() => found}
        </QueryView>
      ) : (
        found
      )}
    </div>
  )
}
