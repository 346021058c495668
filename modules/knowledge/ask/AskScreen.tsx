import { useQuery, useQueryClient } from '@tanstack/react-query'
import { MessagesSquare, SquarePen } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { IconButton } from '~/shared/ui/IconButton'
import { Page } from '~/shared/ui/Page'
import { Sheet } from '~/shared/ui/Sheet'
import { QuestionField } from '~/shared/writing/QuestionField'
import { ChatStart } from './ChatStart'
import { MessageList } from './MessageList'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { SessionList } from './SessionList'
import { chatAddress, sessionAddress, sessionQuery } from './sessions'
import { useAskAiChat } from './useAskAiChat'

/** Keeps the end of a growing conversation in view, unless somebody has scrolled up to read. */
function useEndInView(conversationId: string | null) {
  const scroller = useRef<HTMLDivElement>(null)
  const isAtEnd = useRef(true)
  useEffect(() => {
    const box = scroller.current
    if (!box?.firstElementChild) return
    isAtEnd.current = true
    const observer = new ResizeObserver(() => {
      if (isAtEnd.current) box.scrollTop = box.scrollHeight
    })
    observer.observe(box.firstElementChild)
    return () => observer.disconnect()
  }, [conversationId])
  const onScroll = () => {
    const box = scroller.current
    if (box) isAtEnd.current = box.scrollHeight - box.scrollTop - box.clientHeight < 60
  }
  return { scroller, onScroll, goToEnd: () => (isAtEnd.current = true) }
}

/** Questions to what the company has written down, and the answers with their sources. */
export function AskScreen() {
  const { t } = useTranslation('brain')
  const navigate = useNavigate()
  const [params] = useSearchParams()
  const queryClient = useQueryClient()
  const named = params.get('session')
  const chat = useAskAiChat()
  const { messages, isLoading, loadSession } = chat
  const shown = chat.getSearchSessionId()
  const wanted = named ?? shown
  const saved = useQuery(sessionQuery(wanted ?? ''))
  const [isListOpen, openList] = useState(false)
  const isWide = useMatchMedia('(min-width: 64rem)')
  const { scroller, onScroll, goToEnd } = useEndInView(shown)

  const session = saved.data
  useEffect(() => {
    if (session) loadSession(session)
  }, [session, loadSession])
  useEffect(() => {
    // Whoever comes back finds the conversation that they left.
    if (!named && shown) void navigate(sessionAddress(shown), { replace: true })
  }, [named, shown, navigate])

  const begin = () => {
    chat.clearMessages()
    openList(false)
    void navigate(chatAddress)
  }
  const ask = (question: string) => {
    goToEnd()
    void chat.sendMessage(question).then(() => queryClient.invalidateQueries({ queryKey: ['ask-sessions'] }))
  }
  const list = (
    <SessionList
      currentId={wanted}
      onOpen={() => openList(false)}
      onDeleted={(id) => {
        if (id === wanted) begin()
      }}
    />
  )
  const isHere = !wanted || shown === wanted
  const isGone = !isHere && session === null
  const content = () => {
    if (isGone) {
      return (
        <EmptyState
          icon={MessagesSquare}
          title={t('gone', 'This conversation can’t be found')}
          text={t('goneText', 'It was deleted, or it belongs to somebody else.')}
          actions={<Button onClick={begin}>{t('new', 'New conversation')}</Button>}
        />
      )
    }
    if (!isHere && saved.isError) {
      return (
        <ErrorState
          title={t('notLoaded', 'The conversation could not be loaded')}
          onRetry={() => void saved.refetch()}
        />
      )
    }
    // What was left here shows again once it is known what of it may still be read.
    const isChecked = !wanted || isLoading || saved.isFetchedAfterMount || !saved.isFetching
    if (!isHere || !isChecked) return null
    return messages.length > 0 ? <MessageList key={shown} chat={chat} /> : <ChatStart />
  }
  return (
    <Page
      title={t('title', 'Ask AI')}
      ground="sheet"
      scrolls={false}
      actions={
        <>
          {!isWide && (
            <IconButton
              icon={MessagesSquare}
              label={t('conversations', 'Conversations')}
              onClick={() => openList(true)}
            />
          )}
          <Button icon={SquarePen} onClick={begin}>
            {t('newShort', 'New')}
          </Button>
        </>
      }
    >
      <div className="flex min-h-0 flex-1">
        {isWide && (
          <nav
            aria-label={t('conversations', 'Conversations')}
            className="w-64 shrink-0 overflow-y-auto border-e border-t p-2"
          >
            {list}
          </nav>
        )}
        <div className="flex min-w-0 flex-1 flex-col border-t">
          <div ref={scroller} onScroll={onScroll} className="min-h-0 flex-1 overflow-y-auto">
            <div
              aria-live={isLoading ? 'polite' : undefined}
              className="mx-auto grid max-w-read grid-cols-1 gap-6 px-4 py-6"
            >
              {content()}
            </div>
          </div>
          {!isGone && (
            <div className="mx-auto w-full max-w-read shrink-0 px-4 pb-4">
              <QuestionField
                label={t('question', 'Your question')}
                placeholder={t('placeholder', 'Ask what the company knows')}
                draftKey="zorvex:ask:draft"
                action={t('send', 'Ask')}
                onAsk={ask}
                stop={isLoading ? { label: t('stop', 'Stop'), onClick: chat.cancelRequest } : undefined}
              />
            </div>
          )}
        </div>
      </div>
      {isListOpen && !isWide && (
        <Sheet title={t('conversations', 'Conversations')} onClose={() => openList(false)}>
          <div className="p-2">{list}</div>
        </Sheet>
      )}
    </Page>
  )
}
