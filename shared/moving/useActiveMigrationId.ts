import { useEffect, useSyncExternalStore } from 'react'
import { useSearchParams } from 'react-router'
import { useSharedQuery } from '~/packages/db/useSharedQuery'
import { migrationStatusQuery } from './migrationData'
import { onWatchedMigration, readWatchedMigration, watchMigration } from './watchedMigration'

const shownAfterwards = 5000

/** The move being watched: that of the address, or the one that was begun last in this tab. Once it has arrived it is soon forgotten. */
export function useActiveMigrationId(): string | undefined {
  const stored = useSyncExternalStore(onWatchedMigration, readWatchedMigration)
  const id = useSearchParams()[0].get('migrationId') || stored
  const status = useSharedQuery(migrationStatusQuery(id), id !== '').data?.status
  useEffect(() => {
    if (status !== 'completed' || id !== stored) return undefined
    const timer = setTimeout(() => watchMigration(''), shownAfterwards)
    return () => clearTimeout(timer)
  }, [status, id, stored])
  return id || undefined
}
