/*
 * Joins one private realtime channel per thread and mirrors its presence list in state. Each
 * client announces an entry about itself once it has subscribed, and again when it starts or stops
 * answering. The channel sits in a ref, so the second effect can announce a change without joining
 * anew.
 */
import type { RealtimeChannel } from '@supabase/realtime-js'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { askedMail } from '~/shared/mail/writeMail'
import { useRealtimeReady } from '~/packages/core/identity/useRealtimeReady'
import { useUserId } from '~/packages/core/identity/useUserId'
import { backendClient } from '~/packages/db/backendClient'
import { whenRealtime } from '~/packages/db/realtime'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { useObservable } from '~/shared/editor/observable'

export type ThreadReader = { user_id: string; display_name: string; is_answering: boolean }

/** Who else has a conversation open just now, and who of them writes an answer. */
export function useThreadPresence(threadId: string) {
  const userId = useUserId()
  const isReady = useRealtimeReady()
  const isAnswering = useObservable(askedMail)?.answers?.threadId === threadId
  const [present, setPresent] = useState<ThreadReader[]>([])
  const channel = useRef<RealtimeChannel>(undefined)
  // As an effect event it reads the latest isAnswering without being a dependency. Otherwise every
  // start of an answer would leave the channel and join it again.
  const track = useEffectEvent(() => {
    const entry: ThreadReader = {
      user_id: userId,
      display_name: getOmnarSession()?.email ?? '',
      is_answering: isAnswering,
    }
    void channel.current?.track(entry)
  })
  useEffect(() => {
    if (!isReady || !userId) return undefined
    const end = whenRealtime(() => {
      const room = backendClient.channel(`mail-thread-${threadId}`, {
        config: { private: true, presence: { key: userId } },
      })
      channel.current = room
      room
        .on('presence', { event: 'sync' }, () => setPresent(Object.values(room.presenceState<ThreadReader>()).flat()))
        .subscribe((status) => {
          if (status === 'SUBSCRIBED') track()
        })
      return () => void backendClient.removeChannel(room)
    })
    // Emptying the list keeps the people of the last thread from showing up in the next one until
    // its first sync.
    return () => {
      end()
      channel.current = undefined
      setPresent([])
    }
  }, [threadId, userId, isReady])
  useEffect(() => {
    // Before the channel has joined nothing is sent from here; the SUBSCRIBED callback then
    // announces the current value.
    if (channel.current?.state === 'joined') track()
  }, [isAnswering])
  // Filters by user and not by connection, so a second tab of the same person is no collision.
  const others = present.filter(({ user_id }) => user_id !== userId)
  return { others, hasCollision: others.length > 0 }
}
