import { useEffect, useState } from 'react'
import type { Observable } from '~/shared/editor/observable'

const rest = 400

/** Draws again when a page has changed, but not with each letter. */
export function useSettled(revision: Observable<number>): number {
  const [settled, setSettled] = useState(revision.get)
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined
    const follow = () => {
      timer ??= setTimeout(() => {
        timer = undefined
        setSettled(revision.get())
      }, rest)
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
