import { useState } from 'react'
import { readUserScopedList, writeUserScopedList, type ListEntry } from './userScopedList'

const most = 6

/** What the person looked for last in the chat. */
export function useRecentSearches() {
  const [recentSearches, setRecent] = useState(() => readUserScopedList())
  /** Other tabs may have looked for something meanwhile. */
  const change = (label: string, first: ListEntry[]) => {
    const others = readUserScopedList().filter((one) => one.label !== label)
    const next = [...first, ...others].slice(0, most)
    writeUserScopedList(next)
    setRecent(next)
  }
  return {
    recentSearches,
    addRecentSearch: (text: string) => {
      const label = text.trim()
      if (label) change(label, [{ label }])
    },
    removeRecentSearch: (label: string) => change(label, []),
  }
}
