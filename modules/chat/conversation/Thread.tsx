import { isLeftBehind } from '~/modules/chat/channels/channel'
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { showFailure } from '~/shared/notices/showFailure'
import { AvatarStack } from '~/shared/ui/AvatarStack'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { showToast } from '~/shared/ui/showToast'
import { useChatHost } from '~/modules/chat/hosts/chatHost'
import { BackButton } from '~/modules/chat/page/BackButton'
import { useChatMessages } from '~/modules/chat/messages/useChatMessages'
import { refreshNews } from '~/modules/chat/catchUp/newsData'
import type { Loaded } from '~/modules/chat/messages/chatMessage'
import { showConversation } from '~/modules/chat/unread/openConversations'
import { fetchMessage, loadAround, threadKey } from '~/modules/chat/messages/messagesData'
import { Conversation } from './Conversation'
import { ConversationContext, useConversation } from './conversationContext'
import { MessageRow } from './MessageRow'
import { ThreadButtons } from './ThreadButtons'
import { followingQuery, markThreadRead } from './threadsData'
import { useActivity } from './useActivity'
import { useEffect, useMemo, useRef, useState } from 'react'

type Props = { parentId: string; target?: string; onClose: () => void }

/** The answers to one message, beside the conversation. */
export function Thread({ parentId, target, onClose }: Props) {
  const { t } = useTranslation('chat')
  const scope = useConversation()
  const { channel, people } = scope
  const userId = useUserId()
  const { isDock } = useChatHost()
  const place = { channelId: channel.id, parentId }
  const queryClient = useQueryClient()
  useEffect(() => showConversation(parentId), [parentId])
  const [marked, setMarked] = useState<{ id: string }>()
  useEffect(() => {
    if (!target) return
    const show = async () => {
      const isThere = await loadAround(queryClient, { channelId: channel.id, parentId }, userId, target)
      if (isThere) setMarked({ id: target })
      else showToast({ kind: 'error', title: t('messageGone', 'This message has been deleted') })
    }
    show().catch(showFailure)
  }, [target, channel.id, parentId, queryClient, userId, t])
  const own = useMemo(() => ({ ...scope, openThread: undefined, isNarrow: true }), [scope])
  // The message as the conversation holds it, or asked for by itself where it stands further up.
  const { data: loaded } = useChatMessages({ channelId: channel.id })
  const shown = loaded?.messages.find(({ id }) => id === parentId)
  const { data: fetched } = useQuery({
    queryKey: ['chat-message', parentId],
    queryFn: async () => (await fetchMessage(parentId)) ?? null,
    enabled: !shown,
  })
  const parent = shown ?? fetched
  const { viewers } = useActivity(channel.id, parentId, people.get(userId)?.display_name ?? 'User')
  const faces = viewers.map(({ user_id, display_name }) => ({
    id: user_id,
    name: people.get(user_id)?.display_name ?? display_name,
    url: people.get(user_id)?.avatar_url,
  }))
  const seen = useRef('')
  const see = (messageId: string) => {
    const stored = queryClient
      .getQueryData<Loaded>(threadKey(channel.id, parentId))
      ?.messages.find(({ id, _state }) => id === messageId && !_state)
    if (!stored || seen.current === messageId) return
    seen.current = messageId
    // Whoever answers follows the thread from then on.
    if (stored.user_id === userId)
      void queryClient.invalidateQueries({ queryKey: followingQuery(parentId, userId).queryKey })
    markThreadRead(messageId).then(
      () => {
        void queryClient.invalidateQueries({ queryKey: ['chat-unread-counts'] })
        return refreshNews(queryClient)
      },
      // The next answer in view tells it again.
      () => (seen.current = ''),
    )
  }
  /** The way back leads to the message, for whoever works with keys. */
  const close = () => {
    onClose()
    requestAnimationFrame(() =>
      document.querySelector<HTMLElement>(`[data-message-id="${parentId}"] [data-thread-line]`)?.focus(),
    )
  }
  return (
    <ConversationContext value={own}>
      {/* Keys are heard on the way up from the fields. */}
      {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions */}
      <aside
        aria-label={t('thread.title', 'Thread')}
        onKeyDown={(event) => event.key === 'Escape' && !event.defaultPrevented && close()}
        className={classes(
          'flex flex-col bg-background',
          // In the place of the conversation where there is no room beside it.
          scope.isNarrow
            ? 'absolute inset-0 z-sticky'
            : 'max-xl:absolute max-xl:inset-0 max-xl:z-sticky xl:w-100 xl:shrink-0 xl:border-s',
        )}
      >
        <header className={classes('flex shrink-0 items-center gap-2 border-b px-4', isDock ? 'h-11' : 'h-14')}>
          <span className={classes('flex', !scope.isNarrow && 'xl:hidden')}>
            <BackButton label={t('back', 'Back')} onClick={close} />
          </span>
          <h2 className={classes('flex-1', isDock ? 'text-sm font-semibold' : 'heading text-lg')}>
            {t('thread.title', 'Thread')}
          </h2>
          <AvatarStack people={faces} size={20} />
          <ThreadButtons threadId={parentId} />
          {!scope.isNarrow && (
            <span className="flex max-xl:hidden">
              <IconButton icon={X} size="sm" label={t('closeThread', 'Close thread')} onClick={close} />
            </span>
          )}
        </header>
        <Conversation
          place={place}
          target={marked}
          onSeen={see}
          canWrite={!channel.is_archived && !isLeftBehind(channel, userId, people)}
          label={t('replyTo', 'Reply')}
          start={
            parent && (
              <>
                <MessageRow message={parent} showHeader isMarked={false} />
                <div className="flex items-center gap-3 px-4 py-2 text-xs text-muted-foreground">
                  {t('replies', {
                    count: parent.reply_count,
                    defaultValue_one: '{{count}} reply',
                    defaultValue_other: '{{count}} replies',
                  })}
                  <span className="h-px flex-1 bg-border" />
                </div>
              </>
            )
          }
        />
      </aside>
    </ConversationContext>
  )
}
