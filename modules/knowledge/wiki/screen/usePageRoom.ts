import { useCallback, useEffect, useState } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useProfile } from '~/packages/core/people/useProfile'
import { useObservable } from '~/shared/editor/observable'
import { createPageRoom, type PageVisitor } from '~/modules/knowledge/wiki/page/pageRoom'
import type { PageSession } from '~/modules/knowledge/wiki/page/pageSession'

/** Shows the person to colleagues who have the same page open, and these to them. */
export function usePageRoom(session: PageSession) {
  const userId = useUserId()
  const { profile } = useProfile(userId)
  const [room] = useState(() => createPageRoom(session))
  const visitors = useObservable(room.visitors)
  /** The block, and the cell of a database in it. */
  const [place, setPlace] = useState('')
  const writeIn = useCallback(
    (blockId: string | null, cell?: string) => setPlace([blockId, cell].filter(Boolean).join(' ')),
    [],
  )
  const name = profile?.display_name ?? profile?.email ?? ''
  const url = profile?.avatar_url ?? null
  useEffect(() => room.join(), [room])
  useEffect(() => {
    const [blockId, cell = null] = place.split(' ')
    if (name) room.show({ id: userId, name, url, blockId: blockId || null, cell })
  }, [room, userId, name, url, place])
  const others = visitors.filter(({ id }) => id !== userId)
  return {
    visitors: room.visitors,
    /** Each once, however many pages they have open. */
    people: [...new Map(others.map((visitor): [string, PageVisitor] => [visitor.id, visitor])).values()],
    writeIn,
  }
}
