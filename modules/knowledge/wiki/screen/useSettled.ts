import { useEffect, useState } from 'react'
import type { Observable } from '~/shared/editor/observable'

const rest = 400
const longestWait = 2000

/** Draws again once a page has changed and its writer pauses. */
export function useSettled(revision: Observable<number>): number {
  const [settled, setSettled] = useState(revision.get)
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined
    let since: number | undefined
    const settle = () => {
      since = undefined
      setSettled(revision.get())
    }
    const follow = () => {
      since ??= Date.now()
      clearTimeout(timer)
      timer = setTimeout(settle, Math.min(rest, Math.max(0, since + longestWait - Date.now())))
    }
    follow()
    const stop = revision.subscribe(follow)
    return () => {
      clearTimeout(timer)
      stop()
    }
  }, [revision])
  return settled
}
