import { useQuery } from '@tanstack/react-query'
import { MessagesSquare } from 'lucide-react'
import { useSearchParams } from 'react-router'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Card } from '~/shared/ui/Card'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { holderOf, linesOf, wantsPerson, type LiveChat } from './bots'
import { chatQuery, liveChatsQuery } from './webchatData'

const LiveChatSheet = promptPart(() => import('./LiveChatSheet').then((file) => file.LiveChatSheet))

/** The conversations that go on right now. Who waits for a person stands first. */
export function LiveChats() {
  const { t } = useTranslation('bots')
  const query = useQuery(liveChatsQuery(useWorkspaceId()))
  const [params, setParams] = useSearchParams()
  const chosen = params.get('chat') ?? ''
  const live = query.data?.find(({ id }) => id === chosen)
  const ended = useQuery({ ...chatQuery(chosen), enabled: chosen !== '' && query.isSuccess && !live })
  const opened = live ?? (chosen ? ended.data : undefined)
  const open = (id: string | undefined) =>
    setParams(
      (before) => {
        if (id) before.set('chat', id)
        else before.delete('chat')
        return before
      },
      { replace: true },
    )
  return (
    <Card title={t('live', 'Live chats')} count={query.data?.length || undefined}>
      <QueryView
        query={query}
        size="panel"
        errorTitle={t('liveFailed', 'The chats could not be loaded')}
        empty={
          <p className="flex items-center gap-2 border-t px-4 py-4 text-sm text-muted-foreground">
            <MessagesSquare size={16} aria-hidden />
            {t('noLive', 'Nobody is chatting right now')}
          </p>
        }
      >
        {(chats) => (
          <ul className="divide-y border-t">
            {chats.map((chat) => (
              <ChatRow key={chat.id} chat={chat} onOpen={() => open(chat.id)} />
            ))}
          </ul>
        )}
      </QueryView>
      {opened && <LiveChatSheet chat={opened} onClose={() => open(undefined)} />}
    </Card>
  )
}

export function useChatState() {
  const { t } = useTranslation('bots')
  return (chat: LiveChat) => {
    const holder = holderOf(chat)
    if (holder) return { tone: 'blue' as const, words: holder.name || t('aColleague', 'A colleague') }
    if (wantsPerson(chat)) return { tone: 'amber' as const, words: t('waits', 'Wants a person') }
    return { tone: 'purple' as const, words: t('byAi', 'AI') }
  }
}

export const visitorName = ({ contact, from_number }: LiveChat, otherwise: string): string =>
  contact?.full_name || from_number || otherwise

function ChatRow({ chat, onOpen }: { chat: LiveChat; onOpen: () => void }) {
  const { t } = useTranslation('bots')
  const { tone, words } = useChatState()(chat)
  const last = linesOf(chat.transcript).at(-1)
  return (
    <li>
      <button
        type="button"
        onClick={onOpen}
        className="ring-inset-focus flex w-full items-center gap-4 px-4 py-3 text-start text-sm in-[li:last-child]:rounded-b-lg hover:bg-hover"
      >
        <span className="min-w-0 flex-1">
          <span className="block truncate font-medium">{visitorName(chat, t('visitor', 'Visitor'))}</span>
          <span className="block truncate text-xs text-muted-foreground">{last?.text}</span>
        </span>
        <span className="text-xs text-muted-foreground">
          <Moment value={chat.updated_at} />
        </span>
        <StatusBadge status="open" variant={tone} label={words} />
      </button>
    </li>
  )
}
