import type { createBrowserRouter } from 'react-router'
import { addressOfPage, keepPageLeft } from '~/shared/nav/pageLeft'

/** Notes from which page somebody goes on to an editor, whatever leads there. */
export function followPages(router: Pick<ReturnType<typeof createBrowserRouter>, 'subscribe' | 'state'>): void {
  let { location } = router.state
  let isInFrame = false
  /** Pages that only lead on, and leave no entry in the history, are none to come back to. */
  let left: string | undefined
  router.subscribe(({ location: next, historyAction, matches }) => {
    const isFrame = matches.some(({ route }) => route.id === 'frame')
    if (next !== location && historyAction !== 'POP') {
      if (isInFrame && historyAction === 'PUSH') left = addressOfPage(location)
      if (left && !isFrame) keepPageLeft(left)
    }
    location = next
    isInFrame = isFrame
  })
}
