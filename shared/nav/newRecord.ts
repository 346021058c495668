import { useSyncExternalStore } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { textsOfPage } from '~/packages/core/languages/loadLanguage'
import type { OfferedCreateEntry } from './featureContext'

const listeners = new Set<() => void>()
let current: OfferedCreateEntry | undefined

function show(next: OfferedCreateEntry | undefined): void {
  current = next
  for (const listener of listeners) listener()
}

const subscribe = (listener: () => void) => {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

/** What is being made over the page in view. */
export const useNewRecord = () => useSyncExternalStore(subscribe, () => current)
export const closeNewRecord = () => show(undefined)
/** Shows the dialog of an entry again, as after a save that was refused. */
export const reopenNewRecord = show

/** Begins a new record over the page in view. Its own list, and what has no dialog, take it up by their address. */
export function useBeginRecord() {
  const navigate = useNavigate()
  const { pathname } = useLocation()
  return (entry: OfferedCreateEntry) => {
    const [path = ''] = entry.href.split('?')
    if (!entry.Dialog || path === pathname) return void navigate(entry.href)
    // What it says once it is done may be in words of its own page.
    void textsOfPage(path)
    show(entry)
  }
}
