/*
 * Shows the backend functions that use AI in one table, each with a badge telling whether its
 * calls are logged. The rows come from edgeCoverageQuery through QueryView, which is also handed
 * the error title and the empty state. Every row is copied with its function_slug as id, and that
 * id then serves as name, first column and list title.
 */
import { useQuery } from '@tanstack/react-query'
import { SquareFunction } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DataTable } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { edgeCoverageQuery } from './healthData'

/** The functions of the backend that ask AI: what some of them cost stands nowhere. */
export function AiFunctions() {
  const { t } = useTranslation('admin')
  // Only 'logged' turns green. Any other status falls to the amber 'No trace', so a value this
  // code doesn't know is not shown as logged. Both the table cell and the list row use it.
  const badge = (status: string) => (
    <StatusBadge
      status={status}
      variant={status === 'logged' ? 'green' : 'amber'}
      label={status === 'logged' ? t('costs.logged', 'Logged') : t('costs.traceless', 'No trace')}
    />
  )
  return (
    <QueryView
      query={useQuery(edgeCoverageQuery)}
      errorTitle={t('costs.functionsNotLoaded', 'The functions could not be loaded')}
      empty={<EmptyState icon={SquareFunction} title={t('costs.noFunctions', 'No function uses AI')} />}
    >
      {(functions) => (
        <DataTable
          label={t('costs.functions', 'Functions that use AI')}
          rows={functions.map((one) => ({ ...one, id: one.function_slug }))}
          nameOf={({ id }) => id}
          columns={[
            {
              id: 'name',
              label: t('costs.function', 'Function'),
              width: 220,
              grow: 2,
              // The id is the slug put in by the mapping above, so this sorts by the text the cell
              // shows.
              sortBy: ({ id }) => id,
              cell: ({ id }) => <span className="font-medium">{id}</span>,
            },
            {
              id: 'category',
              label: t('costs.module', 'Module'),
              width: 140,
              sortBy: ({ category }) => category,
              cell: ({ category }) => category,
            },
            {
              id: 'status',
              label: t('common:statusLabel', 'Status'),
              width: 120,
              stays: true,
              // 'missing' ranks 0 and every other status 1, so ascending order puts the functions
              // without a trace first.
              sortBy: ({ ai_logging_status }) => (ai_logging_status === 'missing' ? 0 : 1),
              cell: ({ ai_logging_status }) => badge(ai_logging_status),
            },
          ]}
          listRow={({ id, category, ai_logging_status }) => ({
            title: id,
            detail: category,
            badge: badge(ai_logging_status),
          })}
        />
      )}
    </QueryView>
  )
}
