import { useSyncExternalStore } from 'react'
import { localText } from '~/packages/db/textStore'

const prefix = 'zorvex:override:'
const changed = 'zorvex:override-changed'

function follow(listener: () => void) {
  // The browser tells only the other tabs.
  for (const event of [changed, 'storage']) addEventListener(event, listener)
  return () => {
    for (const event of [changed, 'storage']) removeEventListener(event, listener)
  }
}

/** A choice that holds in this browser only, in place of what the platform says; null without one. */
export function useStoredOverride(name: string) {
  const key = name && prefix + name
  const override = useSyncExternalStore(follow, () => (key ? localText.get(key) : null))
  const setOverride = (value: string | null) => {
    if (!key) return
    if (value) localText.set(key, value)
    else localText.remove(key)
    dispatchEvent(new CustomEvent(changed))
  }
  return { override, setOverride }
}
