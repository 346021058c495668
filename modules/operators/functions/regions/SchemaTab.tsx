/*
 * Shows for each compared region how many files of the schema are pending, which tables are
 * missing and whether the comparison failed. It reads the same regions query as the regions tab,
 * so both draw on one cached answer. Regions that were never compared are left out, and if none
 * remain an empty state offers the button that starts the comparison.
 */
import { useQuery } from '@tanstack/react-query'
import { Database } from 'lucide-react'
import { useOperation } from '~/modules/operators/services/operations/useOperation'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { regionsQuery, type Region } from './regionsData'

/** Which files of the schema the database of each region has not run yet. */
export function SchemaTab() {
  const { t } = useTranslation('rollout')
  const { begin } = useOperation()
  // Starts the operation of kind migrations. The element is used in the empty state or above the
  // list, never in both.
  const scan = (
    <Button loading={begin.isPending} onClick={() => begin.mutate({ kind: 'migrations' })}>
      {t('schema.scan', 'Compare all regions')}
    </Button>
  )
  return (
    <QueryView query={useQuery(regionsQuery())} errorTitle={t('regions.failed', 'Regions could not be loaded')}>
      {(regions) => {
        // A region counts as compared when it has a time or a problem. One whose first comparison
        // failed has no time yet but still belongs in the list, where its problem is shown.
        const scanned = regions.filter(({ scanned_at, scan_problem }) => scanned_at ?? scan_problem)
        // Tested after the filter and not through QueryView's empty state, because there can be
        // regions of which none has been compared.
        if (scanned.length === 0)
          return (
            <EmptyState
              icon={Database}
              title={t('schema.none', 'No database has been compared yet')}
              text={t('schema.noneText', 'Every region then says which files of the schema it has run.')}
              actions={scan}
            />
          )
        return (
          <div className="max-w-page px-4 py-4 md:px-6">
            {scan}
            <ul className="mt-4 divide-y border-y text-sm">
              {scanned.map((region) => (
                <RegionSchema key={region.code} region={region} />
              ))}
            </ul>
          </div>
        )
      }}
    </QueryView>
  )
}

function RegionSchema({ region }: { region: Region }) {
  const { t } = useTranslation('rollout')
  const { code, display_name, pending_count, missing_tables, scan_problem, scanned_at } = region
  // A null count is taken as zero.
  const pending = pending_count ?? 0
  // A scan problem outranks the count in the badge's colour and label. With a problem and 3
  // pending it is red and says "Not compared"; without the problem it is blue with "3 pending",
  // and at zero green with "0 pending".
  return (
    <li className="flex flex-wrap items-center gap-x-3 gap-y-1 py-3">
      <span className="min-w-0 flex-1 basis-60">
        <span className="font-medium">{code.toUpperCase()}</span> {display_name}
        {scan_problem && <span className="block text-red-text">{scan_problem}</span>}
        {missing_tables.length > 0 && (
          <span className="block wrap-anywhere text-muted-foreground">
            {t('schema.missing', 'Missing tables')}: {missing_tables.join(', ')}
          </span>
        )}
      </span>
      {scanned_at && <Moment value={scanned_at} />}
      <StatusBadge
        status={pending === 0 ? 'done' : 'pending'}
        variant={scan_problem ? 'red' : pending === 0 ? 'green' : 'blue'}
        label={
          scan_problem
            ? t('schema.noAnswer', 'Not compared')
            : t('schema.pending', {
                count: pending,
                defaultValue_one: '{{count}} pending',
                defaultValue_other: '{{count}} pending',
              })
        }
      />
    </li>
  )
}
