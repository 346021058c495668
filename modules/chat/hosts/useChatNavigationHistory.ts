import { useSyncExternalStore } from 'react'
import { tabText, readJson } from '~/packages/db/textStore'

/** The conversations that were open one after the other, and which of them is open. */
export type Visits = { ids: string[]; at: number }

const most = 30
const key = 'zorvex:chat-visits'

/** Another conversation was opened: what one had gone back from is forgotten. */
export function visit({ ids, at }: Visits, id: string): Visits {
  if (ids[at] === id) return { ids, at }
  const kept = [...ids.slice(0, at + 1), id].slice(-most)
  return { ids: kept, at: kept.length - 1 }
}

let visits: Visits = readJson<Visits>(tabText.get(key)) ?? { ids: [], at: -1 }
const listeners = new Set<() => void>()

function change(next: Visits): void {
  if (next === visits) return
  visits = next
  tabText.set(key, JSON.stringify(next))
  listeners.forEach((listener) => listener())
}

export const noteVisit = (id: string): void => change(visit(visits, id))

/** For another workspace, which has conversations of its own. */
export const forgetVisits = (): void => change({ ids: [], at: -1 })

const follow = (listener: () => void) => {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

/** Leads back and forward through the conversations just seen. */
export function useChatNavigationHistory() {
  const { ids, at } = useSyncExternalStore(follow, () => visits)
  const step = (by: 1 | -1) => {
    const id = ids[at + by]
    if (id) change({ ids, at: at + by })
    return id
  }
  return {
    canGoBack: at > 0,
    canGoForward: at < ids.length - 1,
    goBack: () => step(-1),
    goForward: () => step(1),
  }
}
