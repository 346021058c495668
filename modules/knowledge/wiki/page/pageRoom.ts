import { backendClient } from '~/packages/db/backendClient'
import { whenRealtime } from '~/packages/db/realtime'
import { createObservable, type Observable } from '~/shared/editor/observable'
import { readContent, type StoredBlock } from './blocks'
import type { PageSession } from './pageSession'

export type PageVisitor = {
  id: string
  name: string
  url: string | null
  /** In which they write. */ blockId: string | null
  /** Of a database, where they write in one: its row and its column. */ cell?: string | null
}
export type PageRoom = {
  visitors: Observable<PageVisitor[]>
  show: (visitor: PageVisitor) => void
  /** Answers how to leave. */
  join: () => () => void
}

/** Where somebody writes changes with each click, and nobody needs to know all of it. */
const pause = 200

/** Hears what colleagues change on a page, and shows the people to each other. */
export function createPageRoom({ id, page, catchUp }: PageSession): PageRoom {
  const visitors = createObservable<PageVisitor[]>([])
  const key = crypto.randomUUID()
  let own: PageVisitor | undefined
  let track = () => {}
  let timer: ReturnType<typeof setTimeout> | undefined
  const enter = () =>
    whenRealtime(() => {
      const channel = backendClient.channel(`wiki-page:${id}`, { config: { private: true, presence: { key } } })
      /** What became of each block in the end. */
      const arrived = new Map<string, { row: StoredBlock; isGone: boolean }>()
      let arriving: ReturnType<typeof setTimeout> | undefined
      const receive = () => {
        arriving = undefined
        const news = [...arrived.values()]
        arrived.clear()
        page.receive(
          news.flatMap(({ row, isGone }) => (isGone ? [] : [row])),
          news.flatMap(({ row, isGone }) => (isGone ? [row] : [])),
        )
      }
      let hasJoined = false
      channel
        .on<StoredBlock>(
          'postgres_changes',
          { event: '*', schema: 'public', table: 'blocks', filter: `page_id=eq.${id}` },
          (change) => {
            const isGone = change.eventType === 'DELETE'
            const row = (isGone ? change.old : change.new) as StoredBlock
            arrived.set(row.id, { row: { ...row, content: readContent(row.content) }, isGone })
            arriving ??= setTimeout(receive)
          },
        )
        .on('presence', { event: 'sync' }, () => {
          const present = Object.entries(channel.presenceState<PageVisitor>())
          visitors.set(present.flatMap(([one, [visitor]]) => (one !== key && visitor ? [visitor] : [])))
        })
        .subscribe((status) => {
          if (status !== 'SUBSCRIBED') return
          track()
          // What happened while the connection was away is not told again.
          if (hasJoined) void catchUp().catch(() => undefined)
          hasJoined = true
        })
      track = () => {
        if (own && channel.state === 'joined') void channel.track(own)
      }
      return () => {
        clearTimeout(arriving)
        void backendClient.removeChannel(channel)
      }
    })
  return {
    visitors,
    show(visitor) {
      own = visitor
      timer ??= setTimeout(() => {
        timer = undefined
        track()
      }, pause)
    },
    join() {
      const leave = enter()
      return () => {
        clearTimeout(timer)
        timer = undefined
        leave()
      }
    },
  }
}
