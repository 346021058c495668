/*
 * Connects requests for help from elsewhere with the panels that answer them. The handlers given
 * to onHelpWanted call showAsk or showLearningCentre, and what is then drawn follows from the
 * shared help state. The ask panel appears here only while no HelpDock is mounted.
 */
import { Suspense, useEffect } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { onHelpWanted } from '~/shared/help/openHelp'
import { useHelpState } from './helpState'
import { showAsk, showLearningCentre } from './openings'

const AskPanel = lazyPart(() => import('./AskPanel').then((file) => file.AskPanel))
const LearningCentre = lazyPart(() => import('./LearningCentre').then((file) => file.LearningCentre))

/** Opens the help wherever somebody asks for it, also in editors that have no place for it beside the page. */
export function HelpOverlaysHost() {
  const workspaceId = useWorkspaceId()
  const { ask, learning, hasDock } = useHelpState()
  useEffect(
    () =>
      onHelpWanted({
        // Both handlers close over workspaceId, so the effect registers them anew when the
        // workspace changes.
        ask: (query, source) => showAsk(workspaceId, query, source),
        learn: (tab, source) => showLearningCentre(workspaceId, tab, source),
      }),
    [workspaceId],
  )
  return (
    <Suspense fallback={null}>
      {ask && !hasDock && <AskPanel query={ask.query} hasPlace={false} />}
      {learning && <LearningCentre learning={learning} />}
    </Suspense>
  )
}
