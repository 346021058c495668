import { holdsWords } from '~/shared/ui/optionSearch'
import { useQuery } from '@tanstack/react-query'
import { ChevronDown, X } from 'lucide-react'
import { type ReactNode, Suspense, useMemo, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { classes } from '~/shared/ui/classes'
import { CountBadge } from '~/shared/ui/CountBadge'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { AdminLink } from '~/modules/chat/admin/AdminLink'
import { useChatHost } from '~/modules/chat/hosts/chatHost'
import { ChatLink } from '~/modules/chat/hosts/ChatLink'
import { PreferencesButton } from '~/modules/chat/preferences/PreferencesButton'
import { useUnread } from '~/modules/chat/unread/useUnread'
import { type ChatChannel, channelTitle, type People, sortChannels } from './channel'
import { ChannelMark } from './ChannelMark'
import { channelsQuery } from './channelsData'
import { ListMenu } from './ListMenu'
import { NewColleagues, useNewColleagues } from './NewColleagues'
import { OtherWorkspaceNote } from './OtherWorkspaceNote'
import { useChatPeople } from './useChatPeople'
import { usePresentPeople } from '~/packages/core/people/usePresentPeople'
import { HuddleListAvatars } from '~/modules/chat/huddles/HuddleListAvatars'
import { huddlesQuery } from '~/modules/chat/huddles/huddlesData'
import { ViewEntries } from './ViewEntries'

const none: string[] = []
const ChatSearch = lazyPart(() => import('~/modules/chat/search/ChatSearch').then((file) => file.ChatSearch))
/** On phones the list gives way to what was found, and comes back with the search. */
const lastSearch = { query: '' }

/**
 * The channels and conversations of a person: the panel of the chat, and its first page on phones. The dock has an order
 * of its own, as `children`.
 */
export function ChannelList({ children }: { children?: ReactNode }) {
  const { t } = useTranslation('chat')
  const userId = useUserId()
  const workspaceId = useWorkspaceId()
  const people = useChatPeople()
  const present = usePresentPeople()
  const { isDock } = useChatHost()
  const channels = useQuery({ ...channelsQuery(workspaceId), enabled: workspaceId !== '' })
  const [query, setQuery] = useState(lastSearch.query)
  const [isSearching, setSearching] = useState(lastSearch.query !== '')
  const search = (text: string) => {
    lastSearch.query = text
    setQuery(text)
  }
  const [folded, setFolded] = usePersistedState('zorvex:chat-folded', none)
  const sorted = useMemo(() => {
    const titleOf = (channel: ChatChannel) => channelTitle(channel, userId, people)
    return sortChannels(channels.data ?? [], titleOf)
  }, [channels.data, people, userId])
  const named = query.trim()
    ? Object.values(sorted)
        .flat()
        .filter((channel) => holdsWords(channelTitle(channel, userId, people), query))
        .slice(0, 5)
    : []
  const colleagues = useNewColleagues(channels.data ?? [])
  const groups = [
    { id: 'starred', title: t('starred', 'Starred'), entries: sorted.starred },
    { id: 'channels', title: t('channels', 'Channels'), entries: sorted.channels },
    { id: 'direct', title: t('directMessages', 'Direct messages'), entries: sorted.direct },
  ]
  return (
    <>
      <div className="flex items-center gap-1 px-2 pb-2">
        <span className="min-w-0 flex-1">
          <SearchField
            label={t('search', 'Search')}
            value={query}
            onChange={search}
            onFocus={() => setSearching(true)}
          />
        </span>
        {isSearching && (
          <IconButton
            icon={X}
            label={t('closeSearch', 'Close search')}
            onClick={() => {
              search('')
              setSearching(false)
            }}
          />
        )}
        {!isSearching && <ListMenu />}
      </div>
      <OtherWorkspaceNote />
      {isSearching && (
        <Suspense fallback={null}>
          <ChatSearch query={query} onQuery={search} people={people} channels={channels.data ?? []}>
            {named.map((channel) => (
              <Entry key={channel.id} {...{ channel, people, userId, present }} />
            ))}
          </ChatSearch>
        </Suspense>
      )}
      <nav
        hidden={isSearching}
        aria-label={t('conversations', 'Conversations')}
        className="min-h-0 flex-1 overflow-y-auto px-2 pb-2"
      >
        {!children && <ViewEntries />}
        <QueryView query={channels} size="panel" errorTitle={t('channelsFailed', 'The channels could not be loaded')}>
          {() =>
            children ??
            groups.map(({ id, title, entries }) => {
              const isFolded = folded.includes(id)
              const others = id === 'direct' ? colleagues : []
              if (entries.length + others.length === 0) return null
              return (
                <section key={id}>
                  <button
                    type="button"
                    aria-expanded={!isFolded}
                    onClick={() => setFolded(isFolded ? folded.filter((one) => one !== id) : [...folded, id])}
                    className="flex items-center gap-1 px-2 pt-4 pb-1 text-xs font-medium text-subtle-foreground hover:text-foreground"
                  >
                    {title}
                    <ChevronDown size={14} aria-hidden className={classes(isFolded && '-rotate-90 rtl:rotate-90')} />
                  </button>
                  {!isFolded &&
                    entries.map((channel) => <Entry key={channel.id} {...{ channel, people, userId, present }} />)}
                  {!isFolded && others.length > 0 && <NewColleagues colleagues={others} />}
                </section>
              )
            })
          }
        </QueryView>
      </nav>
      {!isSearching && (
        <>
          {!isDock && <AdminLink />}
          <PreferencesButton people={people} />
        </>
      )}
    </>
  )
}

type EntryProps = { channel: ChatChannel; people: People; userId: string; present: Set<string> }

function Entry({ channel, people, userId, present }: EntryProps) {
  const { t } = useTranslation('chat')
  const { place } = useChatHost()
  const { isUnread, personal } = useUnread()
  const { data: huddles } = useQuery(huddlesQuery(useWorkspaceId()))
  const talking = huddles?.find(({ channelId }) => channelId === channel.id)?.people ?? none
  const isCurrent = place.channelId === channel.id
  const isNew = isUnread(channel.id) && channel.notification_preference !== 'none'
  const other = channel.people.length === 2 ? channel.people.find((id) => id !== userId) : undefined
  const { status } = people.get(other ?? '') ?? {}
  return (
    <ChatLink
      place={{ channelId: channel.id }}
      aria-current={isCurrent ? 'page' : undefined}
      className={classes(
        'flex h-8 items-center gap-2.5 rounded-md px-2 text-sm max-md:h-12 max-md:text-base pointer-coarse:h-11',
        isCurrent ? 'bg-raised font-medium text-foreground shadow-sm ring-1 ring-foreground/5' : 'hover:bg-hover',
        isNew ? 'font-semibold text-foreground' : 'text-sidebar-foreground',
      )}
    >
      <span className="relative flex">
        <ChannelMark channel={channel} people={people} userId={userId} />
        {other && present.has(other) && (
          <span className="absolute -end-0.5 -bottom-0.5 size-2 rounded-full bg-green ring-2 ring-sidebar">
            <span className="sr-only">{t('online', 'Online')}</span>
          </span>
        )}
      </span>
      <span className="min-w-0 flex-1 truncate-name">{channelTitle(channel, userId, people)}</span>
      <HuddleListAvatars participantIds={talking} people={people} />
      {status && talking.length === 0 && (
        <span className="max-w-20 truncate text-xs font-normal text-subtle-foreground">
          {status.emoji || status.text}
        </span>
      )}
      {isNew && <CountBadge count={personal(channel.id)} isUnread />}
    </ChatLink>
  )
}
