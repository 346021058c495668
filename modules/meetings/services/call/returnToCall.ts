import { useSyncExternalStore } from 'react'
import type { Seat } from './callServer'

const key = 'zorvex:left-meeting'
/** Whoever comes back later has left. */
const offeredFor = 10 * 60_000
/** So long the seat stays theirs, and they are back without a word. */
const keptFor = 60_000

export type LeftCall = {
  code: string
  title: string
  color: string | null
  isGuest: boolean
  channelId?: string
  seat: Seat
  media: { hasMicrophone: boolean; hasCamera: boolean; isMuted: boolean }
  order: readonly string[]
  startedAt: number
}

const listeners = new Set<() => void>()
let left: LeftCall | null | undefined

let isReturning = false

function read(): LeftCall | null {
  if (left !== undefined) return left
  try {
    const stored = JSON.parse(sessionStorage.getItem(key) ?? 'null') as (LeftCall & { at: number }) | null
    left = stored && Date.now() - stored.at < offeredFor ? stored : null
    const [visit] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[]
    // Whoever comes back from another page is asked, as is a copy of the tab.
    if (stored?.seat && left && visit?.type === 'reload' && Date.now() - stored.at < keptFor) goBack(left)
  } catch {
    left = null
  }
  return left
}

function goBack(call: LeftCall): void {
  isReturning = true
  const end = () => {
    isReturning = false
    listeners.forEach((listener) => listener())
  }
  // What carries a call comes only where there is one.
  void import('./resumeCall')
    .then(({ resumeCall }) => resumeCall(call))
    .catch((error: unknown) => {
      console.warn('The call could not go on:', error)
      left = call
    })
    .finally(end)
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
/** Whether the person is on the way back to it. */
export const useIsReturning = () => useSyncExternalStore(follow, () => read() !== null && isReturning)
