import type { RealtimeChannel } from '@supabase/realtime-js'
import { useEffect, useEffectEvent, useRef, useState } from 'react'

/** Where somebody points, in the pixels of a page. */
export type ViewerCursor = { pageId: string; x: number; y: number }
export type Viewer = { id: string; name: string; avatar?: string; cursor?: ViewerCursor }

type Shown = { name: string; avatar?: string }
type Pointed = { id: string; cursor: ViewerCursor | null }

/** What the page shows comes first. */
const head = 1000
/** A pointer moves in steps that the eye still joins. */
const pause = 60

type Options = {
  shareLinkId: string
  shown: Shown
  /** Off until there is a screen to look at. */
  enabled: boolean
  onFeedback: () => void
}

/** Who else looks at the design just now, and where they point. Each tab has an id of its own, which says nothing of the person. */
export function useOtherViewers({ shareLinkId, shown: { name, avatar }, enabled, onFeedback }: Options) {
  const [ownId] = useState(() => crypto.randomUUID())
  const [viewers, setViewers] = useState<Viewer[]>([])
  const [cursors, setCursors] = useState<ReadonlyMap<string, ViewerCursor | null>>(new Map())
  const channel = useRef<RealtimeChannel>(undefined)
  const nextAt = useRef(0)
  const hearFeedback = useEffectEvent(onFeedback)
  const track = useEffectEvent(() => void channel.current?.track({ name, avatar }))

  useEffect(() => {
    if (!enabled) return
    let isOver = false
    const open = async () => {
      await new Promise((resolve) => setTimeout(resolve, head))
      if (isOver) return
      const { visitorChannel } = await import('~/packages/core/identity/visitorChannel')
      const room = await visitorChannel(`shared-design:${shareLinkId}`, ownId)
      if (isOver) return
      channel.current = room
      room
        .on('presence', { event: 'sync' }, () => {
          const present = Object.entries(room.presenceState<Shown>()).filter(([id]) => id !== ownId)
          setViewers(
            present.flatMap(([id, [there]]) => (there ? [{ id, name: there.name, avatar: there.avatar }] : [])),
          )
        })
        .on('broadcast', { event: 'cursor' }, ({ payload }: { payload: Pointed }) =>
          setCursors((before) => new Map(before).set(payload.id, payload.cursor)),
        )
        .on('broadcast', { event: 'feedback' }, () => hearFeedback())
        .subscribe((status) => {
          if (status === 'SUBSCRIBED') track()
          // Whose link was switched off learns it from the next reading.
          if (status === 'CHANNEL_ERROR') hearFeedback()
        })
    }
    // Without the others the design can be looked at all the same.
    open().catch((error: unknown) => console.warn('Other viewers are not shown', error))
    return () => {
      isOver = true
      void channel.current?.unsubscribe()
      channel.current = undefined
    }
  }, [shareLinkId, ownId, enabled])
  useEffect(() => {
    if (channel.current?.state === 'joined') track()
  }, [name, avatar])

  const point = (cursor: ViewerCursor | null) => {
    const now = performance.now()
    if (viewers.length === 0 || (cursor && now < nextAt.current)) return
    nextAt.current = now + pause
    void channel.current?.send({ type: 'broadcast', event: 'cursor', payload: { id: ownId, cursor } })
  }
  return { viewers: viewers.map((viewer) => ({ ...viewer, cursor: cursors.get(viewer.id) ?? undefined })), point }
}
