import { useSyncExternalStore } from 'react'
import { tabText } from '~/packages/db/textStore'

const key = 'zorvex:member_view'
const listeners = new Set<() => void>()
const follow = (listener: () => void) => {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

/** Whether somebody who runs HR looks at My HR as a member does. It lasts as long as the tab. */
export const useMemberView = (): boolean => useSyncExternalStore(follow, () => tabText.get(key) === 'true')

export function setMemberView(isOn: boolean): void {
  tabText.set(key, String(isOn))
  for (const listener of listeners) listener()
}
