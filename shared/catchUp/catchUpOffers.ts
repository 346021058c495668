import type { LucideIcon } from 'lucide-react'
import { createContext, use, useEffect, useEffectEvent } from 'react'
import type { Tone } from '~/shared/ui/tones'
import type { PriorityScore } from './priority'

export type OfferedAction = {
  icon: LucideIcon
  label: string
  /** "E" stands for the one that is done with it. */
  shortcut?: string
  /** The entry is gone at once, and comes back where this fails. */
  run: () => Promise<unknown>
}

/** Something that waits for the person in a module, and what can be done with it right there. */
export type OfferedItem = {
  /** Of the record; a notice that tells of the same one is not shown beside it. */
  id: string
  icon: LucideIcon
  tone: Tone
  sender: string
  title: string
  preview?: string
  /** Why it stands there, in a few words. */
  reason: string
  priority: PriorityScore
  /** Stays among the rest, whatever an AI makes of it. */
  isPassive?: boolean
  /** When it came, begins or was done. */
  at: string
  href: string
  actions: OfferedAction[]
}

/** What Catch up shows: what waits, or what is done. Parts of features hand in theirs. */
export const CatchUpOffers = createContext<{ isDone: boolean; offer: (kind: string, items: OfferedItem[]) => void }>({
  isDone: false,
  offer: () => undefined,
})

/** Hands in all of a kind, in place of those from before. Nothing while they are still being read. */
export function useCatchUpOffer(kind: string, items: OfferedItem[] | undefined): void {
  const { isDone, offer } = use(CatchUpOffers)
  const tell = useEffectEvent(() => {
    if (items) offer(kind, items)
  })
  // What can be done depends on nothing but what is shown.
  const content = JSON.stringify([isDone, items])
  useEffect(() => tell(), [content])
}
