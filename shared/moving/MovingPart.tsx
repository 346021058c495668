import { useQuery } from '@tanstack/react-query'
import { useSyncExternalStore } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useUserId } from '~/packages/core/identity/useUserId'
import { QuietPart } from '~/shared/nav/FeatureParts'
import { runningMovesQuery } from './runningMovesQuery'
import { onWatchedMigration, readWatchedMigration } from './watchedMigration'

const MovingLine = lazyPart(() => import('./MovingLine').then((file) => file.MovingLine))

/** Stands in every frame, and fetches the line only for those who have an old workspace on its way here. */
export function MovingPart() {
  const watched = useSyncExternalStore(onWatchedMigration, readWatchedMigration)
  const running = useQuery(runningMovesQuery(useUserId())).data?.[0]?.id
  if (!watched && !running) return null
  return (
    <QuietPart>
      <MovingLine running={running} />
    </QuietPart>
  )
}
