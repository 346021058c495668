import { useEffect, useEffectEvent } from 'react'

/** The link has ended, or the proof of its password is too old. */
export const isRefusal = (error: unknown): boolean =>
  typeof error === 'object' && error !== null && 'status' in error && [401, 403, 404].includes(Number(error.status))

/** Has the door of a link decide anew, once a request behind it was refused. */
export function useRefusal(error: unknown, onRefused: () => void): boolean {
  const refuse = useEffectEvent(onRefused)
  const isRefused = isRefusal(error)
  useEffect(() => {
    if (isRefused) refuse()
  }, [isRefused])
  return isRefused
}
