import { type RefetchOptions, useInfiniteQuery, useQuery, type UseQueryResult } from '@tanstack/react-query'
import { MessagesSquare } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { isTyping } from '~/shared/ui/useShortcut'
import type { ChatChannel, People } from '~/modules/chat/channels/channel'
import { channelsQuery } from '~/modules/chat/channels/channelsData'
import { useChatPeople } from '~/modules/chat/channels/useChatPeople'
import { keepOrder } from './keepOrder'
import { ThreadCard } from './ThreadCard'
import { type FollowedThread, followedThreadsQuery } from './threadListData'

const none: ChatChannel[] = []
const allThreads = ({ pages }: { pages: FollowedThread[][] }) => pages.flat()

/** The threads that somebody follows, with new answers first. */
export function ThreadList() {
  const { t } = useTranslation('chat')
  const workspaceId = useWorkspaceId()
  const people = useChatPeople()
  const { data: channels = none } = useQuery(channelsQuery(workspaceId))
  const threads = useInfiniteQuery({ ...followedThreadsQuery(workspaceId), select: allThreads })
  return (
    <div className="min-h-0 flex-1 overflow-y-auto p-4">
      <QueryView
        query={threads}
        size="panel"
        errorTitle={t('threads.failed', 'Your threads could not be loaded')}
        empty={
          <EmptyState
            size="panel"
            icon={MessagesSquare}
            title={t('threads.none', 'You follow no threads yet')}
            text={t('threads.use', 'Threads in which you write or are mentioned show up here')}
          />
        }
      >
        {(found) => (
          <>
            <Cards threads={found} channels={channels} people={people} query={threads} />
            {threads.hasNextPage && (
              <p className="pt-3 text-center">
                <Button size="sm" loading={threads.isFetchingNextPage} onClick={() => threads.fetchNextPage()}>
                  {t('threads.more', 'Load more')}
                </Button>
              </p>
            )}
          </>
        )}
      </QueryView>
    </div>
  )
}

type CardsProps = {
  threads: FollowedThread[]
  channels: ChatChannel[]
  people: People
  query: Pick<UseQueryResult<FollowedThread[]>, 'isFetchedAfterMount' | 'refetch'>
}

/** A thread that one reads or answers stays where it is. Whoever comes back finds new answers first again. */
function Cards({ threads, query, ...scope }: CardsProps) {
  const list = useRef<HTMLUListElement>(null)
  const [shown, setShown] = useState({ threads: [] as FollowedThread[], order: [] as FollowedThread[] })
  let { order } = shown
  if (shown.threads !== threads) {
    order = keepOrder(
      shown.order.map(({ thread_id }) => thread_id),
      threads,
    )
    setShown({ threads, order })
  }
  const isFirstLook = useRef(query.isFetchedAfterMount)
  const comeBack = useEffectEvent(async (options?: RefetchOptions) => {
    const isAnswering = isTyping(document.activeElement) && list.current?.contains(document.activeElement)
    if (document.visibilityState === 'hidden' || isAnswering) return
    const { data } = await query.refetch(options)
    if (data) setShown({ threads: data, order: data })
  })
  useEffect(() => {
    // The page waited out of sight, and may be reading already since it is back. Or the whole window did.
    const timer = isFirstLook.current ? undefined : setTimeout(() => void comeBack({ cancelRefetch: false }))
    isFirstLook.current = false
    const hear = () => void comeBack()
    document.addEventListener('visibilitychange', hear)
    return () => {
      clearTimeout(timer)
      document.removeEventListener('visibilitychange', hear)
    }
  }, [])
  return (
    <ul ref={list} className="grid gap-3">
      {order.map((thread) => (
        <ThreadCard key={thread.thread_id} thread={thread} {...scope} />
      ))}
    </ul>
  )
}
