import { useQuery } from '@tanstack/react-query'
import {
  ArrowLeftRight,
  ChevronDown,
  Columns2,
  Ellipsis,
  FileText,
  Hash,
  Plus,
  Search,
  Settings2,
  X,
} from 'lucide-react'
import { Suspense, useMemo, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Avatar } from '~/shared/ui/Avatar'
import { classes } from '~/shared/ui/classes'
import { CountBadge } from '~/shared/ui/CountBadge'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { FilesSheet } from '~/modules/chat/files/FilesSheet'
import { useChatHost } from '~/modules/chat/hosts/chatHost'
import { useChatWorkspaceScope } from '~/modules/chat/hosts/chatWorkspace'
import { ChatLink } from '~/modules/chat/hosts/ChatLink'
import { showChatDialog } from '~/modules/chat/page/chatDialog'
import { useUnread } from '~/modules/chat/unread/useUnread'
import { BrowseChannels } from './BrowseChannels'
import { type ChatChannel, channelTitle, type People, sortChannels } from './channel'
import { ChannelMark } from './ChannelMark'
import { channelsQuery } from './channelsData'
import { NewChannelDialog } from './NewChannelDialog'
import { NewMessageDialog } from './NewMessageDialog'
import { useChatPeople } from './useChatPeople'
import { usePresentPeople } from './usePresentPeople'

type Opened = 'preferences' | 'message' | 'channel' | 'browse' | 'files'
const none: string[] = []
const ChatSearch = lazyPart(() => import('~/modules/chat/search/ChatSearch').then((file) => file.ChatSearch))
const ChatPreferencesSheet = lazyPart(() =>
  import('~/modules/chat/preferences/ChatPreferencesSheet').then((file) => file.ChatPreferencesSheet),
)
/** On phones the list gives way to what was found, and comes back with the search. */
const lastSearch = { query: '' }

/** The channels and conversations of a person: the panel of the chat, and its first page on phones. */
export function ChannelList() {
  const { t } = useTranslation('chat')
  const userId = useUserId()
  const workspaceId = useWorkspaceId()
  const people = useChatPeople()
  const present = usePresentPeople()
  const { isDock, open } = useChatHost()
  const channels = useQuery({ ...channelsQuery(workspaceId), enabled: workspaceId !== '' })
  const [query, setQuery] = useState(lastSearch.query)
  const [isSearching, setSearching] = useState(lastSearch.query !== '')
  const search = (text: string) => {
    lastSearch.query = text
    setQuery(text)
  }
  const { isDetached, chatWorkspaceId, setChatWorkspaceId, workspaces, mainWorkspace } = useChatWorkspaceScope()
  const stayIn = (id: string) => {
    setChatWorkspaceId(id)
    void open({}, { replace: true })
  }
  const [folded, setFolded] = usePersistedState('zorvex:chat-folded', none)
  const [opened, setOpened] = useState<Opened>()
  const close = () => setOpened(undefined)
  const sorted = useMemo(() => {
    const titleOf = (channel: ChatChannel) => channelTitle(channel, userId, people)
    return sortChannels(channels.data ?? [], titleOf)
  }, [channels.data, people, userId])
  const named = query.trim()
    ? Object.values(sorted)
        .flat()
        .filter((channel) => channelTitle(channel, userId, people).toLowerCase().includes(query.trim().toLowerCase()))
        .slice(0, 5)
    : []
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
        {!isSearching && (
          <>
            <IconButton icon={Plus} label={t('dm.title', 'New Message')} onClick={() => setOpened('message')} />
            <DropdownMenu
              align="end"
              trigger={<IconButton icon={Ellipsis} label={t('more', 'More')} />}
              entries={[
                { label: t('newChannel', 'New Channel'), icon: Hash, onSelect: () => setOpened('channel') },
                { label: t('allChannels', 'All channels'), icon: Search, onSelect: () => setOpened('browse') },
                { label: t('files', 'Files'), icon: FileText, onSelect: () => setOpened('files') },
                'line',
                workspaces.length > 1 && {
                  label: t('chatWorkspace', 'Chat in another workspace'),
                  icon: ArrowLeftRight,
                  entries: workspaces.map((workspace) => ({
                    label: workspace.name,
                    checked: workspace.id === chatWorkspaceId,
                    onSelect: () => stayIn(workspace.id),
                  })),
                },
                !isDock && {
                  label: t('chooseView', 'Full or simple chat'),
                  icon: Columns2,
                  onSelect: () => showChatDialog('experience'),
                },
              ]}
            />
          </>
        )}
      </div>
      {isDetached && mainWorkspace && (
        <div className="mx-2 mb-2 rounded-md bg-amber-soft px-2.5 py-2 text-xs text-amber-text">
          <p className="font-medium">{workspaces.find(({ id }) => id === chatWorkspaceId)?.name}</p>
          <button type="button" onClick={() => stayIn(mainWorkspace.id)} className="underline">
            {t('backToWorkspace', 'Back to {{name}}', { name: mainWorkspace.name })}
          </button>
        </div>
      )}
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
        <QueryView query={channels} size="panel" errorTitle={t('channelsFailed', 'The channels could not be loaded')}>
          {() =>
            groups.map(({ id, title, entries }) => {
              const isFolded = folded.includes(id)
              if (entries.length === 0) return null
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
                </section>
              )
            })
          }
        </QueryView>
      </nav>
      {!isSearching && (
        <button
          type="button"
          onClick={() => setOpened('preferences')}
          className="mx-2 mb-1 flex h-9 shrink-0 items-center gap-2.5 rounded-md px-2 text-start text-sm text-muted-foreground hover:bg-hover hover:text-foreground pointer-coarse:h-11"
        >
          <Avatar name={people.get(userId)?.display_name ?? ''} url={people.get(userId)?.avatar_url} size={20} />
          <span className="flex-1 truncate">{t('preferences.title', 'Chat preferences')}</span>
          <Settings2 size={16} aria-hidden />
        </button>
      )}
      {opened === 'preferences' && (
        <Suspense fallback={null}>
          <ChatPreferencesSheet onClose={close} />
        </Suspense>
      )}
      {opened === 'message' && <NewMessageDialog onClose={close} />}
      {opened === 'channel' && <NewChannelDialog onClose={close} />}
      {opened === 'browse' && <BrowseChannels onClose={close} />}
      {opened === 'files' && <FilesSheet onClose={close} />}
    </>
  )
}

type EntryProps = { channel: ChatChannel; people: People; userId: string; present: Set<string> }

function Entry({ channel, people, userId, present }: EntryProps) {
  const { t } = useTranslation('chat')
  const { place } = useChatHost()
  const { isUnread, personal } = useUnread()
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
      <span className="min-w-0 flex-1 truncate">{channelTitle(channel, userId, people)}</span>
      {status && (
        <span className="max-w-20 truncate text-xs font-normal text-subtle-foreground">
          {status.emoji || status.text}
        </span>
      )}
      {isNew && <CountBadge count={personal(channel.id)} isUnread />}
    </ChatLink>
  )
}
