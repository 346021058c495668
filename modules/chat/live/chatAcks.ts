import { backendClient } from '~/packages/db/backendClient'
import { whenRealtime } from '~/packages/db/realtime'

export type AckEvent = 'message-sent' | 'message-updated' | 'message-deleted'

/** Says that something happened to a message, not what: the message itself is read by its rules. */
export type ChatAck = { message_id: string; parent_id: string | null; updated_at?: string }

export type ChatAckHandlers = {
  onMessageSent?: (ack: ChatAck) => void
  onMessageUpdated?: (ack: ChatAck) => void
  onMessageDeleted?: (ack: ChatAck) => void
}

const handlerOf = {
  'message-sent': 'onMessageSent',
  'message-updated': 'onMessageUpdated',
  'message-deleted': 'onMessageDeleted',
} as const
const events = Object.keys(handlerOf) as AckEvent[]

type Line = { send: (event: AckEvent, ack: ChatAck) => void; close: () => void; subscribers: Set<ChatAckHandlers> }
const lines = new Map<string, Line>()

function openLine(channelId: string): Line {
  const line: Line = { send: () => undefined, close: () => undefined, subscribers: new Set() }
  line.close = whenRealtime(() => {
    const channel = backendClient.channel(`chat-acks:${channelId}`, {
      config: { private: true, broadcast: { self: false, ack: false } },
    })
    for (const event of events) {
      channel.on<ChatAck>('broadcast', { event }, ({ payload }) => {
        for (const subscriber of line.subscribers) subscriber[handlerOf[event]]?.(payload)
      })
    }
    channel.subscribe((status) => {
      if (status === 'SUBSCRIBED') {
        line.send = (event, payload) => void channel.send({ type: 'broadcast', event, payload })
      }
    })
    return () => void backendClient.removeChannel(channel)
  })
  return line
}

/** Hears what others do in a channel, over one connection for the whole page. */
export function subscribeChatAcks(channelId: string, handlers: ChatAckHandlers): () => void {
  const line = lines.get(channelId) ?? openLine(channelId)
  lines.set(channelId, line)
  line.subscribers.add(handlers)
  return () => {
    if (!line.subscribers.delete(handlers) || line.subscribers.size > 0) return
    lines.delete(channelId)
    line.close()
  }
}

/** Tells those who have the channel open. */
export function sendChatAck(channelId: string, event: AckEvent, ack: ChatAck): void {
  lines.get(channelId)?.send(event, ack)
}
