import { useRef, useState, type MouseEvent } from 'react'

type Press = (event: MouseEvent<HTMLButtonElement>) => unknown

/**
 * A button that knows `loading` begins an act, and does it once: the second half of a double click counts for nothing, and
 * so does each click until the answer is there. It also waits for the promise that its `onClick` gives back. Buttons
 * without `loading`, such as "+", take every click.
 */
export function useOneAct(loading: boolean | undefined, onClick?: Press) {
  const isBegun = useRef(false)
  const [isWaiting, setWaiting] = useState(false)
  if (loading === undefined) return { isBusy: false, press: onClick }

  const press: Press = (event) => {
    if (event.detail > 1 || isBegun.current) {
      event.preventDefault()
      event.stopPropagation()
      return
    }
    isBegun.current = true
    const answer = onClick?.(event)
    const end = () => {
      isBegun.current = false
      setWaiting(false)
    }
    if (answer instanceof Promise) setWaiting(true)
    // A submitted form begins its work only after this click, and the page shows it a moment later as `loading`.
    void Promise.resolve(answer).finally(() => setTimeout(() => setTimeout(end)))
  }
  return { isBusy: loading || isWaiting, press }
}
