/*
 * Finds a conversation by its id and draws it with header, tabs, messages, thread and dialogs.
 * `ChannelPage` looks in the loaded list first and fetches a single conversation when the list
 * lacks it, then hands over to `OpenChannel`. That one holds the state of the open page, follows
 * links to messages, and shares a `scope` with the parts below through `ConversationContext`. The
 * scope is kept stable on purpose, so the objects that go into it pass through `useSame` first.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { ArchiveRestore, LogIn, Users } from 'lucide-react'
import { Suspense, useContext, useEffect, useEffectEvent, useMemo, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useProfile } from '~/packages/core/people/useProfile'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { localText } from '~/packages/db/textStore'
import { FeatureParts } from '~/shared/nav/FeatureParts'
import { showFailure } from '~/shared/notices/showFailure'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { classes } from '~/shared/ui/classes'
import { PageStart } from '~/shared/ui/pageStart'
import { showToast } from '~/shared/ui/showToast'
import { Skeleton } from '~/shared/ui/Skeleton'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { type ChatChannel, channelTitle, isLeftBehind, type People } from '~/modules/chat/channels/channel'
import { ChannelDetails } from '~/modules/chat/channels/ChannelDetails'
import { ChannelMark } from '~/modules/chat/channels/ChannelMark'
import { channelsQuery, fetchOpenChannel } from '~/modules/chat/channels/channelsData'
import { conversationActionRules, factsOf } from '~/modules/chat/channels/conversationActionRules'
import { useChannelActions } from '~/modules/chat/channels/useChannelActions'
import { useChatPeople } from '~/modules/chat/channels/useChatPeople'
import { Conversation } from '~/modules/chat/conversation/Conversation'
import { ConversationContext, type ConversationScope } from '~/modules/chat/conversation/conversationContext'
import { ForwardDialog } from '~/modules/chat/conversation/ForwardDialog'
import { Thread } from '~/modules/chat/conversation/Thread'
import { FoundFiles } from '~/modules/chat/files/FilesSheet'
import { HuddleBar } from '~/modules/chat/huddles/HuddleBar'
import { HuddleButton } from '~/modules/chat/huddles/HuddleButton'
import { useChatHost } from '~/modules/chat/hosts/chatHost'
import type { ChatPlace } from '~/modules/chat/hosts/chatPlace'
import { useChatWorkspaceScope } from '~/modules/chat/hosts/chatWorkspace'
import { noteVisit } from '~/modules/chat/hosts/useChatNavigationHistory'
import type { ChatMessage } from '~/modules/chat/messages/chatMessage'
import { loadAround } from '~/modules/chat/messages/messagesData'
import { LinkedTicket } from '~/modules/chat/tickets/LinkedTicket'
import { browserZone } from '~/packages/core/calendar/zonedTime'
import { showConversation } from '~/modules/chat/unread/openConversations'
import { useMarkRead } from '~/modules/chat/unread/useMarkRead'
import { useUnread } from '~/modules/chat/unread/useUnread'
import { BackAndForward } from './BackAndForward'
import { BackButton } from './BackButton'
import { ConversationMenu } from './ConversationMenu'
import { type ConversationTab, ConversationTabs } from './ConversationTabs'
import { lastChannelKey } from './lastChannel'
import { PinnedMessages } from './PinnedMessages'

/**
 * Stands in while the list is undefined, as when `open` comes from the cache before the list has
 * loaded.
 */
const none: ChatChannel[] = []
const CreateTicketFromMessageDialog = lazyPart(() =>
  import('~/modules/chat/tickets/CreateTicketFromMessageDialog').then((file) => file.CreateTicketFromMessageDialog),
)

/** One conversation, wherever the chat is shown. */
export function ChannelPage({ channelId }: { channelId: string }) {
  const { t } = useTranslation('chat')
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const people = useChatPeople()
  const { data: channels, isPending } = useQuery(channelsQuery(workspaceId))
  // Undefined both while the list is loading and when the conversation is not in it; the query
  // below tells the two apart by `channels !== undefined`.
  const own = channels?.find(({ id }) => id === channelId)
  // Asks for the single conversation only after the list has come without it. There is no second
  // try, so a refusal leads straight to the words at the end instead of a long wait.
  const { data: open, isPending: isLooking } = useQuery({
    queryKey: ['chat-channel', channelId],
    queryFn: () => fetchOpenChannel(channelId, userId),
    enabled: channels !== undefined && !own,
    retry: false,
  })
  // The entry from the list wins, so once the conversation appears there, the one fetched singly
  // is no longer used.
  const channel = own ?? open
  // A link may lead to another of the person's workspaces, and the chat goes along.
  const { setChatWorkspaceId } = useChatWorkspaceScope()
  // As an effect event the setter stays out of the dependencies, and the effect runs only when
  // `elsewhere` changes.
  const goAlong = useEffectEvent(setChatWorkspaceId)
  // With workspace A current and a conversation from B, this is B and the chat is told to switch.
  // Once both ids agree it is undefined and the effect does nothing.
  const elsewhere = open && open.workspace_id !== workspaceId ? open.workspace_id : undefined
  useEffect(() => {
    if (elsewhere) goAlong(elsewhere)
  }, [elsewhere])
  if (channel) {
    // The key makes another conversation mount anew: tab, open dialogs, the line for new messages
    // and the link target all start over instead of leaking from one conversation into the next.
    return <OpenChannel key={channelId} {...{ channel, people }} channels={channels ?? none} />
  }
  // A query that is not enabled and has no data counts as pending, too. So the words below appear
  // only after the single look-up has ended without a conversation.
  if (isPending || isLooking) {
    return (
      <div className="flex-1 p-6">
        <Skeleton size="panel" rows={8} />
      </div>
    )
  }
  // The same words whether it never was, is gone, or belongs to others.
  return (
    <EmptyState
      title={t('noChannel', 'This conversation can’t be found')}
      text={t('noChannelText', 'It may have been deleted, or you may not be in it.')}
    />
  )
}

/**
 * `channel` need not be among `channels`: one that was fetched singly is missing there.
 */
type Props = { channel: ChatChannel; channels: ChatChannel[]; people: People }

/** The same object as long as its key is the same, so that what stands on it is not drawn anew. */
function useSame<Value>(value: Value, key: string): Value {
  // Value and key are stored together, so the kept value can be told from a newer one by its key
  // alone.
  const [kept, keep] = useState({ value, key })
  // Setting state while rendering makes React render this component again at once. The comparison
  // ends that: on the next pass both keys are equal.
  if (kept.key !== key) keep({ value, key })
  // When the key goes from "a" to "b", this pass already returns the new value, so nobody sees the
  // old one under the new key. While it stays "a", a new object with the same key is dropped for
  // the kept one.
  return kept.key === key ? kept.value : value
}

/** Times move with every message; nothing in a conversation shows them. */
const keyOf = (channel: ChatChannel) =>
  JSON.stringify({ ...channel, last_message_at: '', last_message: '', last_read_at: '', updated_at: '', hidden_at: '' })

/**
 * `now` holds the props as they came, `channel` and `channels` the kept objects. Read from `now`
 * whatever the keys leave out.
 */
function OpenChannel({ people, ...now }: Props) {
  // A new message changes `last_message_at` but not the key, so `channel` stays the same object.
  // Its times, last message and `hidden_at` may therefore be old.
  const channel = useSame(now.channel, keyOf(now.channel))
  // Only id, name, type and the order of the list count here. Any other field of these entries may
  // be out of date, so nothing below should rely on one.
  const channels = useSame(now.channels, JSON.stringify(now.channels.map(({ id, name, type }) => [id, name, type])))
  const { t } = useTranslation('chat')
  const queryClient = useQueryClient()
  const userId = useUserId()
  const { place, open, isNarrow, isDock } = useChatHost()
  const { isAdmin, currentMembership } = useCurrentWorkspace()
  const pageStart = useContext(PageStart)
  const { join, restore } = useChannelActions()
  const may = conversationActionRules(factsOf(channel, currentMembership?.role))
  const [hasDetails, setDetails] = useState(false)
  const [tab, setTab] = useState<ConversationTab>('messages')
  // This and `forwarded` hold the message that a dialog is about; undefined means that the dialog
  // is closed.
  const [reported, setReported] = useState<{ message: ChatMessage; subject?: string }>()
  const [forwarded, setForwarded] = useState<ChatMessage>()
  /** Where the person had read when they came; the line for new messages stays there meanwhile. */
  const [newSince, setNewSince] = useState(channel.last_read_at || undefined)
  const { isUnread } = useUnread()
  // The listener is added once, yet as an effect event this sees the latest `now` and `isUnread`
  // each time it is called.
  const comeBack = useEffectEvent(() => {
    // The line moves only if the page can be seen and something is unread; otherwise it stays
    // where it was. It takes `now.channel`, because a changed `last_read_at` does not renew
    // `channel`.
    if (document.visibilityState === 'visible' && isUnread(channel.id)) setNewSince(now.channel.last_read_at)
  })
  useEffect(() => {
    // The page waited out of sight, or the whole window did.
    const timer = setTimeout(comeBack)
    document.addEventListener('visibilitychange', comeBack)
    return () => {
      clearTimeout(timer)
      document.removeEventListener('visibilitychange', comeBack)
    }
  }, [])
  const title = channelTitle(channel, userId, people)
  // A role of null means that the person is looking in without having joined: they can read, get
  // no field to write in, and are offered to join unless it is archived.
  const isMember = channel.role !== null
  const isLeft = isLeftBehind(channel, userId, people)
  const isOpen = !channel.is_archived && !isLeft
  const onSeen = useMarkRead(channel)
  usePageTitle(isDock ? undefined : title)

  const { thread, messageId, threadReply, attachment } = place
  // An object and not a bare id: following a link to the same message again makes a new object,
  // which counts as a change where the same string would not.
  const [target, setTarget] = useState<{ id: string }>()
  // What `showConversation` returns serves as the cleanup, when the conversation changes or the
  // page goes away.
  useEffect(() => showConversation(channel.id), [channel.id])
  useEffect(() => {
    // The dock remembers its last conversation as well, but it notes no visit and sets no page
    // title.
    localText.set(lastChannelKey, channel.id)
    if (!isDock) noteVisit(channel.id)
  }, [channel.id, isDock])
  /** Each time a link is followed, to a message that is shown already as well. */
  const followed = useRef<ChatPlace>(undefined)
  useEffect(() => {
    // Compares the `place` object itself, not its ids. A rerun because `t` or `open` changed finds
    // the same object and stops; a link followed again brings a new one and goes through.
    if (!messageId || followed.current === place) return
    // Noted before the loading starts, so that a rerun in the meantime does not load a second
    // time.
    followed.current = place
    const show = async () => {
      // On another tab the messages are hidden, and the target could not be seen.
      setTab('messages')
      // The message may lie far back, so the messages around it are loaded before it becomes the
      // target.
      const isThere = await loadAround(queryClient, { channelId: channel.id }, userId, messageId)
      if (isThere) setTarget({ id: messageId })
      else if (!threadReply) showToast({ kind: 'error', title: t('messageGone', 'This message has been deleted') })
      // With a reply in the link, `messageId` is the message that the thread hangs on: "p1" with
      // reply "r9" opens thread "p1" at "r9". It opens even if "p1" was not found, which is why
      // the notice above is left out then. Replacing the entry keeps this step from needing a step
      // back of its own.
      if (threadReply)
        void open({ channelId: channel.id, thread: messageId, threadReply, attachment }, { replace: true })
    }
    show().catch(showFailure)
  }, [place, messageId, threadReply, attachment, channel.id, queryClient, userId, open, t])

  // `||` and not `??`, so that an empty time zone falls back to the browser's as well.
  const zone = useProfile(userId).profile?.timezone || browserZone()
  // In a direct conversation both sides may pin; elsewhere it takes an admin of the workspace or
  // of the conversation.
  const canPin = channel.type === 'direct' || isAdmin || channel.role === 'admin'
  // Everything that reads the context is drawn again when this object changes. A new dependency
  // must therefore be as stable as the others, or typing and new messages redraw the whole
  // conversation.
  const scope = useMemo<ConversationScope>(
    () => ({
      channel,
      userId,
      people,
      channels,
      canPin,
      zone,
      isNarrow,
      // Leaves out `threadReply`, so the thread opens without a certain reply as its target.
      openThread: (parentId) => void open({ channelId: channel.id, thread: parentId }),
      edit: () => undefined,
      forward: setForwarded,
      // `subject` may be missing; both values are spread into the dialog as its props.
      createTicket: (message, subject) => setReported({ message, subject }),
    }),
    [channel, userId, people, channels, canPin, zone, isNarrow, open],
  )
  // The dock keeps its own small heading on phones too, so exactly one of the three title styles
  // below applies.
  const isPhone = useIsMobile() && !isDock
  // The capital letter matters: JSX reads `<Title>` as this variable, but a lower-case name as a
  // literal tag. In the dock the heading ranks lower, since the chat is not the page itself there.
  const Title = isDock ? 'h2' : 'h1'
  return (
    <ConversationContext value={scope}>
      <div className="relative flex min-h-0 min-w-0 flex-1">
        <section aria-label={title} className="flex min-w-0 flex-1 flex-col">
          <header
            className={classes(
              'flex shrink-0 items-center gap-2 border-b',
              isDock ? 'h-11 pe-2 ps-4' : 'h-14 px-4 md:px-6',
            )}
          >
            {!isNarrow && pageStart}
            {!isNarrow && <BackAndForward />}
            {isNarrow && (
              <BackButton label={t('allConversations', 'All conversations')} onClick={() => void open({})} />
            )}
            <ChannelMark channel={channel} people={people} userId={userId} />
            <Title
              className={classes(
                isDock && 'truncate text-sm font-semibold',
                isPhone && 'heading line-clamp-2 text-lg leading-5! wrap-anywhere',
                !isDock && !isPhone && 'heading truncate text-xl',
              )}
            >
              {title}
            </Title>
            {/* Phones leave the room to the name: the menu leads there, too. */}
            {channel.type !== 'direct' && !isPhone && (
              <Button variant="ghost" size="sm" icon={Users} onClick={() => setDetails(true)}>
                <span aria-hidden className="tnum">
                  {channel.member_count}
                </span>
                <span className="sr-only">
                  {t('memberCount', {
                    count: channel.member_count,
                    defaultValue_one: '{{count}} person',
                    defaultValue_other: '{{count}} people',
                  })}
                </span>
              </Button>
            )}
            <span className="min-w-0 flex-1 truncate text-sm text-muted-foreground max-lg:invisible">
              {!isNarrow && channel.topic}
            </span>
            {isMember && isOpen && <HuddleButton channel={channel} title={title} />}
            {isMember && isOpen && <FeatureParts place="conversation actions" recordId={channel.id} isQuiet />}
            <ConversationMenu channel={channel} people={people} onDetails={() => setDetails(true)} />
          </header>
          <HuddleBar {...{ channel, title, people }} />
          <ConversationTabs channelId={channel.id} tab={tab} onTabChange={setTab} />
          <LinkedTicket channel={channel} />
          {tab !== 'messages' && (
            <div className="min-h-0 flex-1 overflow-y-auto">
              {tab === 'files' && <FoundFiles channelId={channel.id} onLeave={() => setTab('messages')} />}
              {tab === 'pinned' && (
                <PinnedMessages channelId={channel.id} people={people} onLeave={() => setTab('messages')} />
              )}
            </div>
          )}
          {/* What one was writing stays. */}
          <div className={classes('flex min-h-0 flex-1 flex-col', tab !== 'messages' && 'hidden')}>
            <Conversation
              place={{ channelId: channel.id }}
              newSince={newSince}
              target={target}
              label={t('messageTo', 'Message {{name}}', { name: title })}
              onSeen={isMember ? onSeen : undefined}
              canWrite={isMember && isOpen}
              start={
                <div className="px-4 pb-4 md:px-6">
                  <p className="heading text-lg">{title}</p>
                  <p className="text-sm text-muted-foreground">
                    {channel.description || t('beginning', 'This is where the conversation begins.')}
                  </p>
                </div>
              }
            />
            {isLeft && (
              <p className="border-t px-4 py-3 text-sm md:px-6">{t('hasLeft', '{{name}} has left', { name: title })}</p>
            )}
            {channel.is_archived && (
              <div className="flex items-center justify-between gap-3 border-t px-4 py-3 text-sm md:px-6">
                {t(
                  'channel.isArchived',
                  'This conversation is archived. Everyone in it can still read it, but nobody can write.',
                )}
                {may.canArchive && (
                  <Button icon={ArchiveRestore} loading={false} onClick={() => restore(channel)}>
                    {t('channel.restore', 'Restore')}
                  </Button>
                )}
              </div>
            )}
            {!isMember && !channel.is_archived && (
              <div className="flex items-center justify-between gap-3 border-t px-4 py-3 text-sm md:px-6">
                {t('lookingIn', 'You are looking into #{{name}}', { name: title })}
                <Button variant="primary" icon={LogIn} loading={false} onClick={() => join(channel.id)}>
                  {t('join', 'Join')}
                </Button>
              </div>
            )}
          </div>
        </section>
        {thread && (
          <Thread
            key={thread}
            parentId={thread}
            target={threadReply}
            onClose={() => void open({ channelId: channel.id })}
          />
        )}
      </div>
      {hasDetails && <ChannelDetails {...{ channel, title, people }} onClose={() => setDetails(false)} />}
      {reported && (
        <Suspense fallback={null}>
          <CreateTicketFromMessageDialog {...reported} onClose={() => setReported(undefined)} />
        </Suspense>
      )}
      {forwarded && <ForwardDialog message={forwarded} people={people} onClose={() => setForwarded(undefined)} />}
    </ConversationContext>
  )
}
