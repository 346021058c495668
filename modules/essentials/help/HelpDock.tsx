/*
 * Draws the ask panel beside the page and sets hasDock while it is mounted, which keeps
 * HelpOverlaysHost from drawing a second panel.
 */
import { Suspense, useEffect } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { changeHelp, useHelpState } from './helpState'

const AskPanel = lazyPart(() => import('./AskPanel').then((file) => file.AskPanel))

/** The help beside the page. */
export function HelpDock() {
  const { ask } = useHelpState()
  useEffect(() => {
    changeHelp({ hasDock: true })
    // With the flag cleared on unmount, an ask that is still open moves to HelpOverlaysHost.
    return () => changeHelp({ hasDock: false })
  }, [])
  return <Suspense fallback={null}>{ask && <AskPanel query={ask.query} hasPlace />}</Suspense>
}
