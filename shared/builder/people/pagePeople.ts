import type { RealtimeChannel } from '@supabase/realtime-js'
import { createObservable, type Observable } from '~/shared/editor/observable'
import { openChannel } from '~/shared/editor/together/openChannel'

/** Somebody who has the same project open. */
export type PageColleague = { id: string; name: string; avatar: string | null; color: string; editingPageId?: string }

export type PagePeople = {
  others: Observable<PageColleague[]>
  /** Shows oneself to them, with the page one is on. */
  show: (self: PageColleague) => void
  /** Begins to look; gives back how to leave. */
  join: () => () => void
}

const isPerson = (entry: unknown): entry is PageColleague =>
  typeof entry === 'object' && entry !== null && 'id' in entry && 'name' in entry

/** Who else has a project open, and on which page. */
export function createPagePeople(projectId: string): PagePeople {
  const others = createObservable<PageColleague[]>([])
  let self: PageColleague | undefined
  let open: RealtimeChannel | undefined
  const track = () => {
    if (self && open?.state === 'joined') void open.track(self)
  }
  return {
    others,
    show(next) {
      self = next
      track()
    },
    join() {
      const leave = openChannel(projectId, crypto.randomUUID(), (channel) => {
        open = channel
        channel
          .on('presence', { event: 'sync' }, () => {
            const present = Object.values(channel.presenceState<PageColleague>()).flat().filter(isPerson)
            const people = new Map(present.map((person) => [person.id, person]))
            people.delete(self?.id ?? '')
            others.set([...people.values()])
          })
          .subscribe((status) => status === 'SUBSCRIBED' && track())
        return () => (open = undefined)
      })
      return () => {
        others.set([])
        void leave()
      }
    },
  }
}
