/*
 * Compares the tables of an app with the columns the platform needs, and adds what is missing
 * after a confirmation. `discover` has to run first, since its answer feeds the list and makes the
 * button for adding appear. `sync` then does the adding, reports the outcome and clears that
 * answer, so a further look starts from a new comparison. Both refresh the companions when they
 * succeed.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { companionsQuery } from '~/modules/operators/companions/companionsData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { statusOf, WorkStep } from './WorkStep'

type Props = { slug: string; isOpen: boolean; isDone: boolean }

/** Shows which columns the tables of the app lack, and adds them. */
export function ColumnsStep({ slug, isOpen, isDone }: Props) {
  const { t } = useTranslation('rollout')
  const queryClient = useQueryClient()
  // Its promise is returned to the mutations, so their buttons keep loading until the companions
  // are up to date.
  const refresh = () => queryClient.invalidateQueries(companionsQuery)
  const discover = useMutation({
    mutationFn: () => callFunction('app-mapping', { operation: 'discover', app_slug: slug }, 'discovered'),
    meta: { failureTitle: t('apps.notCompared', 'The tables could not be read') },
    onSuccess: refresh,
  })
  const sync = useMutation({
    mutationFn: () => callFunction('app-mapping', { operation: 'sync', app_slug: slug }, 'sync'),
    meta: { failureTitle: t('apps.notSynced', 'The columns could not be added') },
    // The call can succeed and still list errors. These decide the kind of toast and are also
    // shown one by one below the missing columns, where they stay until the next sync.
    onSuccess: ({ errors, tables_processed: tables, columns_added }) => {
      showToast(
        errors.length > 0
          ? {
              kind: 'error',
              title: t('apps.syncErrors', 'Sync completed with {{count}} error(s)', { count: errors.length }),
            }
          : {
              title: t('apps.synced', 'Sync complete: {{tables}} tables, {{columns}} columns added', {
                tables,
                columns: columns_added.length,
              }),
            },
      )
      // The comparison is out of date once columns were added. Without this the list would go on
      // naming them and offer to add them again. Afterwards neither the button nor the words that
      // nothing is missing appear until someone compares again.
      discover.reset()
      return refresh()
    },
  })
  // This is empty both before a comparison and when nothing is missing, so the message that no
  // column is missing also asks for `discover.data`.
  const missing = discover.data?.missing ?? []
  // The question gives the number of columns found by the last comparison. The sync receives only
  // the slug and not this list.
  const add = async () => {
    const isMeant = await askToConfirm({
      title: t('apps.addAsk', 'Add {{count}} columns?', { count: missing.length }),
      text: t('apps.addText', 'They stay empty in existing rows. Nothing else changes.'),
      action: t('apps.add', 'Add columns'),
    })
    if (isMeant) sync.mutate()
  }
  return (
    <WorkStep
      step={3}
      label={t('apps.columns', 'Match columns')}
      text={t('apps.columnsText', 'The platform needs to know who created each row, and when.')}
      status={statusOf(isOpen, isDone)}
    >
      <span className="flex gap-2">
        <Button loading={discover.isPending} onClick={() => discover.mutate()}>
          {t('apps.discover', 'See what is missing')}
        </Button>
        {missing.length > 0 && (
          <Button variant="primary" loading={sync.isPending} onClick={add}>
            {t('apps.add', 'Add columns')}
          </Button>
        )}
      </span>
      {discover.data && missing.length === 0 && <p>{t('apps.complete', 'No column is missing.')}</p>}
      <ul className="max-h-60 overflow-y-auto font-mono text-xs">
        {missing.map(({ table, column, type }) => (
          <li key={`${table}.${column}`}>
            {table}.{column} <span className="text-muted-foreground">{type}</span>
          </li>
        ))}
        {sync.data?.errors.map((error) => (
          <li key={error} className="text-red-text">
            {error}
          </li>
        ))}
      </ul>
    </WorkStep>
  )
}
