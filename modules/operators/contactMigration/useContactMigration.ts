import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { closeToast, showToast } from '~/shared/ui/showToast'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'
import {
  refreshMigrationQueries,
  resetMigration,
  reverseMigrationRun,
  startContactMigration,
  stopContactMigration,
  type StartOptions,
} from './contactMigrationData'

/** Begins a run from the dialog, and says how it works. */
export function useStartMigration(onStarted: () => void) {
  const { t } = useTranslation('admin')
  const { formatNumber } = useLocaleFormat()
  const queryClient = useQueryClient()
  const wordsOf = ({ useParallel, workerCount, batchSize, pageSize, maxIterations }: StartOptions) => {
    if (useParallel) {
      return t('migration.withWorkers', 'Running with {{workers}} workers, batch size {{size}}', {
        workers: workerCount,
        size: formatNumber(batchSize),
      })
    }
    if (maxIterations === null) {
      return t('migration.toTheEnd', 'Running until fully migrated with page size {{size}}', { size: pageSize })
    }
    return t('migration.iterations', 'Running {{number}} iterations with page size {{size}}', {
      number: maxIterations,
      size: pageSize,
    })
  }
  const { mutate, isPending } = useMutation({
    mutationFn: startContactMigration,
    meta: { failureTitle: t('migration.notStarted', 'Migration failed to start') },
    onSuccess: async (_, options) => {
      onStarted()
      const title = options.useParallel
        ? t('migration.startedParallel', 'Parallel migration started')
        : t('migration.started', 'Migration started')
      showToast({ title, text: wordsOf(options) })
      await refreshMigrationQueries(queryClient)
    },
  })
  return { submitStartMigration: (options: StartOptions) => mutate(options), isStarting: isPending }
}

export function useStopMigration(onStopped: () => void) {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: stopContactMigration,
    meta: { failureTitle: t('migration.notStopped', 'The migration could not be stopped') },
    onSuccess: async () => {
      onStopped()
      await refreshMigrationQueries(queryClient)
    },
  })
}

export function useReverseRun() {
  const { t } = useTranslation('admin')
  const { formatNumber } = useLocaleFormat()
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: reverseMigrationRun,
    meta: { failureTitle: t('migration.notReversed', 'The run could not be reversed') },
    onSuccess: async ({ deletedCount }) => {
      showToast({
        title: t('migration.reversed', 'Run reversed'),
        text: t('migration.reversedText', 'Contacts deleted: {{number}}', { number: formatNumber(deletedCount) }),
      })
      await refreshMigrationQueries(queryClient)
    },
  })
}

const resetToast = 'migration-reset'

/** Empties everything. What went is read afterwards in the place of what was going on. */
export function useMigrationReset() {
  const { t } = useTranslation('admin')
  const { formatNumber } = useLocaleFormat()
  const queryClient = useQueryClient()
  const kinds: Record<string, string> = {
    contacts: t('migration.kind.contacts', 'contacts'),
    runs: t('migration.kind.runs', 'runs'),
    workers: t('migration.kind.workers', 'workers'),
  }
  const { mutate, isPending } = useMutation({
    mutationFn: resetMigration,
    meta: { failureTitle: t('migration.notReset', 'Failed to reset migration') },
    onMutate: () =>
      showToast({
        id: resetToast,
        kind: 'info',
        duration: Infinity,
        title: t('migration.resetting', 'Resetting migration data...'),
        text: t('migration.resettingText', 'Clearing contacts, runs, workers, and resetting cursor to 0'),
      }),
    onError: () => closeToast(resetToast),
    onSuccess: async (deleted) => {
      const counts = Object.entries(deleted).map(([kind, count]) => `${formatNumber(count)} ${kinds[kind] ?? kind}`)
      showToast({
        id: resetToast,
        title: t('migration.reset', 'Migration reset complete'),
        text: t('migration.resetText', 'Deleted {{counts}}. Cursor reset to 0 - ready for fresh import.', {
          counts: counts.join(', '),
        }),
      })
      await refreshMigrationQueries(queryClient)
    },
  })
  return { confirmMigrationReset: () => mutate(), isResetting: isPending }
}
