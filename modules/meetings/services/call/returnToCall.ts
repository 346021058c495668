import { useSyncExternalStore } from 'react'

const key = 'zorvex:left-meeting'
/** Whoever comes back later has left. */
const offeredFor = 10 * 60_000

export type LeftCall = { code: string; title: string; channelId?: string }

const listeners = new Set<() => void>()
let left: LeftCall | null | undefined

function read(): LeftCall | null {
  if (left !== undefined) return left
  try {
    const stored = JSON.parse(sessionStorage.getItem(key) ?? 'null') as (LeftCall & { at: number }) | null
    left = stored && Date.now() - stored.at < offeredFor ? stored : null
  } catch {
    left = null
  }
  return left
}

/** Kept for the next page of this tab, such as after a reload. */
export const rememberReturn = (call: LeftCall): void =>
  sessionStorage.setItem(key, JSON.stringify({ ...call, at: Date.now() }))

export function forgetReturn(): void {
  left = null
  sessionStorage.removeItem(key)
  listeners.forEach((listener) => listener())
}

const follow = (listener: () => void) => {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

/** The meeting that a reload ended. */
export const useLeftCall = () => useSyncExternalStore(follow, read)
