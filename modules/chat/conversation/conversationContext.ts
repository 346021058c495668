import { createContext, useContext } from 'react'
import type { ChatChannel, People } from '~/modules/chat/channels/channel'
import type { ChatMessage } from '~/modules/chat/messages/chatMessage'

/** What every message of a conversation needs to know of it. Changes seldom, so that a new message draws one row. */
export type ConversationScope = {
  channel: ChatChannel
  userId: string
  people: People
  channels: ChatChannel[]
  canPin: boolean
  /** By whose clock the person reads times. */
  zone: string
  /** Narrow beside another page or on a phone, wide on a page of its own. */
  isNarrow: boolean
  /** Absent within a thread. */
  openThread?: (parentId: string) => void
  edit: (message: ChatMessage) => void
  forward: (message: ChatMessage) => void
  createTicket: (message: ChatMessage, subject?: string) => void
}

export const ConversationContext = createContext<ConversationScope | null>(null)

export function useConversation(): ConversationScope {
  const scope = useContext(ConversationContext)
  if (!scope) throw new Error('This stands only within a conversation')
  return scope
}
