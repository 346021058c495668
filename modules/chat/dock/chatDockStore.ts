import { useSyncExternalStore } from 'react'
import { localText, readJson } from '~/packages/db/textStore'
import type { ChatPlace } from '~/modules/chat/hosts/chatPlace'
import type { QuickFilter } from './dockList'

/** The chat beside other pages, as the person keeps it. */
type ChatDock = {
  open: boolean
  /** Pinned beside the page where the window has room, else over its end. */
  mode: 'pinned' | 'floating'
  width: number
  /** What stands there in place of the conversations. */
  activeDockPanel: 'catchup' | null
  place: ChatPlace
  quickFilter: QuickFilter
  /** The channel of all colleagues was opened once by itself. */
  autoSelectedGeneral: boolean
}

export const minWidth = 320
export const maxWidth = 560
const key = 'zorvex:chat-dock'
const start: ChatDock = {
  open: false,
  mode: 'pinned',
  width: 360,
  activeDockPanel: null,
  place: {},
  quickFilter: 'all',
  autoSelectedGeneral: false,
}

let state: ChatDock | undefined
const listeners = new Set<() => void>()
const read = (): ChatDock => (state ??= { ...start, ...readJson<Partial<ChatDock>>(localText.get(key)) })

/** A window that was opened for one thread leaves the dock of the others where it is. */
const isThreadWindow = () => location.pathname === '/centre' && new URLSearchParams(location.search).has('thread')

export function changeChatDock(part: Partial<ChatDock>): void {
  state = { ...read(), ...part }
  const { channelId, thread, view } = state.place
  // A message that a link led to is shown once.
  if (!isThreadWindow()) localText.set(key, JSON.stringify({ ...state, place: { channelId, thread, view } }))
  listeners.forEach((listener) => listener())
}

let openedAt = -Infinity
const aMoment = 5000

/** Opens or closes it because somebody wants that, who then goes on there. */
export function toggleChatDock(): void {
  if (!read().open) openedAt = performance.now()
  changeChatDock({ open: !read().open })
}

/** Shows a place of the chat beside the page. */
export function openInChatDock(place: ChatPlace): void {
  openedAt = performance.now()
  changeChatDock({ open: true, activeDockPanel: null, place })
}

/** Not because the page was loaded with it. */
export const wasJustOpened = (): boolean => performance.now() - openedAt < aMoment

const follow = (listener: () => void) => {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

export const useChatDock = () => useSyncExternalStore(follow, read)
