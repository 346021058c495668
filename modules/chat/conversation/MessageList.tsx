import { useQueryClient } from '@tanstack/react-query'
import { ArrowDown } from 'lucide-react'
import { Fragment, useEffect, useEffectEvent, useLayoutEffect, useMemo, useRef, useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { nearDay } from '~/shared/ui/days'
import { useToday } from '~/shared/ui/useToday'
import type { ChatMessage, Loaded } from '~/modules/chat/messages/chatMessage'
import { fetchPage, loadMore, type Place, placeKey } from '~/modules/chat/messages/messagesData'
import { buildMessageListItems } from './buildMessageListItems'
import { MessageRow } from './MessageRow'
import { ReadBy } from './ReadBy'

type Props = {
  place: Place
  loaded: Loaded
  /** From when on messages are new to the person; the line stands above the first. */
  newSince?: string
  /** A message that a link leads to; a new object each time. */
  target?: { id: string }
  /** Stands before the first message of all. */
  start?: ReactNode
  /** The last message that was in view, in a window in which the person works. */
  onSeen?: (messageId: string) => void
}

/** More are never in the document, however long the conversation. */
const most = 80
const step = 30
const fewest = 5
const nearEdge = 600

type Anchor = { id: string; top: number }
/** Where the person was, to return there. */
const places = new Map<string, { first?: string; anchor?: Anchor; last?: string }>()

/** Where the part in the document begins, so that a message stands within it; nowhere if the newest part holds it. */
function firstAround(messages: ChatMessage[], id: string | undefined): string | undefined {
  const index = messages.findIndex((message) => message.id === id)
  return index === -1 || index >= messages.length - most ? undefined : messages[Math.max(0, index - step)]?.id
}

/** Shows part of a conversation and moves that part along with the scrolling, without anything jumping. */
export function MessageList({ place, loaded, newSince, target, start, onSeen }: Props) {
  const { t, i18n } = useTranslation('chat')
  const today = useToday()
  const queryClient = useQueryClient()
  const userId = useUserId()
  const box = useRef<HTMLDivElement>(null)
  const content = useRef<HTMLDivElement>(null)
  const placeName = placeKey(place).join()
  /** The first message that is new to the person. */
  const newsIn = (all: ChatMessage[]) =>
    newSince
      ? all.find((one) => one.user_id !== userId && Date.parse(one.created_at) > Date.parse(newSince))?.id
      : undefined
  const [remembered] = useState(() => {
    const left = places.get(placeName)
    const hasNews = left?.last !== loaded.messages.at(-1)?.id && newsIn(loaded.messages) !== undefined
    return hasNews || target ? undefined : left
  })
  /** The first message in the document; without one the newest are shown. */
  const [first, setFirst] = useState(
    remembered ? remembered.first : firstAround(loaded.messages, newsIn(loaded.messages)),
  )
  /** A message that stays where it is while others come and go; without one the end stays in view. */
  const anchor = useRef(remembered?.anchor)
  const isLoading = useRef(false)
  const [isAway, setAway] = useState(false)
  const [marked, setMarked] = useState<string>()
  const [shownTarget, setShownTarget] = useState<{ id: string }>()

  const { messages, hasOlder, hasNewer } = loaded
  const known = first ? messages.findIndex(({ id }) => id === first) : -1
  const from = known === -1 ? Math.max(0, messages.length - most) : known
  const to = Math.min(messages.length, from + most)
  const items = useMemo(
    () => buildMessageListItems(messages.slice(from, to), userId, newSince),
    [messages, from, to, userId, newSince],
  )

  const lastOwn = place.parentId
    ? undefined
    : messages.findLast((one) => one.user_id === userId && !one._state && !one.is_deleted)

  const rowOf = (id: string) => content.current?.querySelector<HTMLElement>(`[data-message-id="${id}"]`)
  const topOf = (row: HTMLElement) => row.getBoundingClientRect().top - (box.current?.getBoundingClientRect().top ?? 0)

  const hold = useEffectEvent(() => {
    const list = box.current
    if (!list) return
    const row = anchor.current && rowOf(anchor.current.id)
    if (row && anchor.current) list.scrollTop += topOf(row) - anchor.current.top
    else if (!anchor.current) list.scrollTop = list.scrollHeight
  })
  useLayoutEffect(() => hold(), [items])
  useEffect(() => {
    const observer = new ResizeObserver(() => hold())
    if (box.current) observer.observe(box.current)
    if (content.current) observer.observe(content.current)
    return () => observer.disconnect()
  }, [])

  const reportSeen = () => {
    const list = box.current
    if (!onSeen || !list?.clientHeight || !document.hasFocus() || document.visibilityState !== 'visible') return
    const end = list.getBoundingClientRect().bottom + 8
    const rows = [...(content.current?.querySelectorAll<HTMLElement>('[data-message-id]') ?? [])]
    const last = rows.findLast((row) => row.getBoundingClientRect().bottom <= end)
    if (last?.dataset.messageId) onSeen(last.dataset.messageId)
  }
  const tellSeen = useEffectEvent(() => reportSeen())
  useEffect(() => {
    const timer = setTimeout(tellSeen, 300)
    window.addEventListener('focus', tellSeen)
    return () => {
      clearTimeout(timer)
      window.removeEventListener('focus', tellSeen)
    }
  }, [items])

  const load = async (end: 'older' | 'newer') => {
    if (isLoading.current) return
    isLoading.current = true
    try {
      await loadMore(queryClient, place, userId, end)
    } finally {
      isLoading.current = false
    }
  }
  const move = () => {
    const list = box.current
    // Out of sight it has no height, and says nothing of where the person was.
    if (!list?.clientHeight) return
    const left = list.scrollHeight - list.scrollTop - list.clientHeight
    const isAtEnd = left < 40 && to === messages.length && !hasNewer
    const visible = [...(content.current?.querySelectorAll<HTMLElement>('[data-message-id]') ?? [])].find(
      (row) => topOf(row) + row.offsetHeight > 0,
    )
    anchor.current = isAtEnd || !visible ? undefined : { id: visible.dataset.messageId ?? '', top: topOf(visible) }
    places.set(placeName, { first, anchor: anchor.current, last: messages.at(-1)?.id })
    setAway(left > list.clientHeight || hasNewer)
    goOn()
    reportSeen()
  }
  /** Brings more where the person comes near an end of what is in the document. */
  const goOn = () => {
    const list = box.current
    if (!list?.clientHeight) return
    const left = list.scrollHeight - list.scrollTop - list.clientHeight
    const pinned = messages[from]?.id
    // As many as leave equal room on both sides: more would bring the other end near, and the list back again.
    const rowHeight = list.scrollHeight / Math.max(1, to - from)
    const count = Math.min(step, Math.floor(Math.abs(left - list.scrollTop) / 2 / rowHeight))
    if (Math.min(left, list.scrollTop) >= nearEdge) return
    if (list.scrollTop <= left) {
      if (from > 0) {
        if (count >= fewest) setFirst(messages[Math.max(0, from - count)]?.id)
      } else if (hasOlder) {
        setFirst(pinned)
        void load('older')
      }
    } else {
      if (to < messages.length) {
        if (count >= fewest) setFirst(to + count >= messages.length ? undefined : messages[from + count]?.id)
      } else if (hasNewer) {
        setFirst(pinned)
        void load('newer')
      }
    }
  }
  /** Whoever has reached an end before more was there can scroll no further. */
  const goOnStill = useEffectEvent(() => {
    const list = box.current
    if (!list?.clientHeight) return
    const isNearStart = list.scrollTop < nearEdge
    const isNearEnd = list.scrollHeight - list.scrollTop - list.clientHeight < nearEdge
    if (isNearStart !== isNearEnd) goOn()
    else if (isNearStart && from === 0 && hasOlder) void load('older')
  })
  useEffect(() => {
    const frame = requestAnimationFrame(() => goOnStill())
    return () => cancelAnimationFrame(frame)
  }, [items])

  const toEnd = async () => {
    if (hasNewer) queryClient.setQueryData(placeKey(place), await fetchPage(place, userId))
    anchor.current = undefined
    setFirst(undefined)
    setAway(false)
    requestAnimationFrame(() => box.current?.scrollTo({ top: box.current.scrollHeight }))
  }

  const isThere = target && messages.some(({ id }) => id === target.id)
  if (isThere && target !== shownTarget) {
    setShownTarget(target)
    setMarked(target.id)
    setFirst(firstAround(messages, target.id))
  }
  /** What the person has just written is in view, wherever they were reading. */
  const written = messages.findLast(({ _state }) => _state)?.id
  const [shownWritten, setShownWritten] = useState(written)
  if (written !== shownWritten) {
    setShownWritten(written)
    if (written) setFirst(undefined)
  }
  const noted = useRef(written)
  useLayoutEffect(() => {
    if (noted.current === written) return
    noted.current = written
    if (!written) return
    anchor.current = undefined
    hold()
  }, [written])

  /** Both happen once, and not again when the page comes back into sight. */
  const reached = useRef<{ id: string }>(undefined)
  const hasOpened = useRef(false)
  useLayoutEffect(() => {
    if (!shownTarget || reached.current === shownTarget) return
    reached.current = shownTarget
    anchor.current = { id: shownTarget.id, top: (box.current?.clientHeight ?? 0) / 3 }
    hold()
  }, [shownTarget])
  useEffect(() => {
    if (!marked) return undefined
    const timer = setTimeout(() => setMarked(undefined), 10_000)
    return () => clearTimeout(timer)
  }, [marked, shownTarget])

  /** A conversation opens at what is new. */
  const openAtNews = useEffectEvent(() => {
    const row = rowOf(newsIn(messages) ?? '')
    const list = box.current
    if (!row || !list || remembered || hasOpened.current) return
    // Where all of it fits, the end is in view, too.
    if (list.scrollHeight - list.clientHeight < row.offsetTop - 80) return
    anchor.current = { id: row.dataset.messageId ?? '', top: 80 }
    hold()
  })
  useLayoutEffect(() => {
    openAtNews()
    hasOpened.current = true
  }, [])

  return (
    <div className="relative flex min-h-0 flex-1 flex-col">
      <div
        ref={box}
        onScroll={move}
        role="log"
        aria-label={t('messages', 'Messages')}
        // A list that scrolls is reached by the keyboard.
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex
        tabIndex={0}
        className="ring-inset-focus min-h-0 flex-1 overflow-y-auto [overflow-anchor:none]"
      >
        <div ref={content} className={classes('flex min-h-full flex-col py-4', !place.parentId && 'justify-end')}>
          {from === 0 && !hasOlder && start}
          {items.map((item) => {
            if (item.kind === 'message')
              return (
                <Fragment key={item.message.id}>
                  <MessageRow
                    message={item.message}
                    showHeader={item.showHeader}
                    isMarked={marked === item.message.id}
                  />
                  {item.message === lastOwn && <ReadBy message={item.message} />}
                </Fragment>
              )
            if (item.kind === 'divider') return <Line key="new" label={t('new', 'New')} isNews />
            return <Line key={item.day} label={nearDay(item.day, i18n.language, today)} />
          })}
        </div>
      </div>
      {isAway && (
        <span className="absolute inset-x-0 bottom-2 flex justify-center">
          <Button size="sm" icon={ArrowDown} onClick={() => void toEnd()}>
            {t('toNewest', 'Newest messages')}
          </Button>
        </span>
      )}
    </div>
  )
}

function Line({ label, isNews = false }: { label: string; isNews?: boolean }) {
  const line = <span className={`h-px flex-1 ${isNews ? 'bg-red/40' : 'bg-border'}`} />
  return (
    <div className="flex items-center gap-3 px-4 py-2 md:px-6">
      {line}
      <span className={`text-xs ${isNews ? 'font-medium text-red-text' : 'text-muted-foreground'}`}>{label}</span>
      {line}
    </div>
  )
}
