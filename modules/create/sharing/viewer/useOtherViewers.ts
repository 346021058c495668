import type { RealtimeChannel } from '@supabase/supabase-js'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { backendClient } from '~/packages/db/backendClient'
import { whenRealtime } from '~/packages/db/realtime'

/** Where somebody points, in the pixels of a page. */
export type ViewerCursor = { pageId: string; x: number; y: number }
export type Viewer = { id: string; name: string; avatar?: string; cursor?: ViewerCursor }

type Shown = { name: string; avatar?: string }
type Pointed = { id: string; cursor: ViewerCursor | null }

/** A pointer moves in steps that the eye still joins. */
const pause = 60

/** Who else looks at the design just now, and where they point. Each tab has an id of its own, which says nothing of the person. */
export function useOtherViewers(shareLinkId: string, { name, avatar }: Shown, onFeedback: () => void) {
  const [ownId] = useState(() => crypto.randomUUID())
  const [viewers, setViewers] = useState<Viewer[]>([])
  const [cursors, setCursors] = useState<ReadonlyMap<string, ViewerCursor | null>>(new Map())
  const channel = useRef<RealtimeChannel>(undefined)
  const nextAt = useRef(0)
  const hearFeedback = useEffectEvent(onFeedback)

  useEffect(
    () =>
      whenRealtime(() => {
        const room = backendClient.channel(`shared-design:${shareLinkId}`, {
          config: { private: true, presence: { key: ownId } },
        })
        channel.current = room
        room
          .on('presence', { event: 'sync' }, () => {
            const present = Object.entries(room.presenceState<Shown>()).filter(([id]) => id !== ownId)
            setViewers(
              present.flatMap(([id, [shown]]) => (shown ? [{ id, name: shown.name, avatar: shown.avatar }] : [])),
            )
          })
          .on('broadcast', { event: 'cursor' }, ({ payload }: { payload: Pointed }) =>
            setCursors((before) => new Map(before).set(payload.id, payload.cursor)),
          )
          .on('broadcast', { event: 'feedback' }, () => hearFeedback())
          .subscribe((status) => {
            if (status === 'SUBSCRIBED') void room.track({ name, avatar })
          })
        return () => {
          channel.current = undefined
          void backendClient.removeChannel(room)
        }
      }),
    // Names are told by the effect below, in the same room.
    // oxlint-disable-next-line react-hooks/exhaustive-deps
    [shareLinkId, ownId],
  )
  useEffect(() => {
    if (channel.current?.state === 'joined') void channel.current.track({ name, avatar })
  }, [name, avatar])

  const point = (cursor: ViewerCursor | null) => {
    const now = performance.now()
    if (viewers.length === 0 || (cursor && now < nextAt.current)) return
    nextAt.current = now + pause
    void channel.current?.send({ type: 'broadcast', event: 'cursor', payload: { id: ownId, cursor } })
  }
  return { viewers: viewers.map((viewer) => ({ ...viewer, cursor: cursors.get(viewer.id) ?? undefined })), point }
}
