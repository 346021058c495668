/*
 * Shows how the functions deployed in each region compare with those here: a card per region on
 * top and a table of functions by region below. Three queries feed it: the regions decide whether
 * anything is drawn, the counts fill the cards, and the matrix loads inside its own component. The
 * regions loaded first also define the table's columns, and the state of a cell comes from
 * stateOfCell in both the table and its list form. A button starts the operation that asks the
 * regions again.
 */
import { useQuery } from '@tanstack/react-query'
import { Globe } from 'lucide-react'
import { functionList } from '~/modules/operators/functions/functions'
import { useOperation } from '~/modules/operators/services/operations/useOperation'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { DataTable } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { RecordLink } from '~/shared/ui/RecordLink'
import { useNow } from '~/shared/ui/useNow'
import { formatSyncAge, stateOfCell, type Cell } from './regions'
import { regionMatrixQuery, regionsQuery, regionStatusQuery, type Region } from './regionsData'

/** Which functions each region has, and where they differ from those here. */
export function RegionsTab({ onSchema }: { onSchema: () => void }) {
  const { t } = useTranslation('rollout')
  const { begin } = useOperation()
  // The page does not wait for these counts. Until they arrive the list is empty, and the cards
  // count zero.
  const { data: status = [] } = useQuery(regionStatusQuery)
  // Built once and used in two places: in the empty state, and after the cards as soon as there
  // are regions.
  const sync = (
    <Button loading={begin.isPending} onClick={() => begin.mutate({ kind: 'regions' })}>
      {t('regions.sync', 'Ask all regions')}
    </Button>
  )
  return (
    <QueryView
      query={useQuery(regionsQuery())}
      errorTitle={t('regions.failed', 'Regions could not be loaded')}
      empty={
        <EmptyState
          icon={Globe}
          title={t('regions.none', 'No region has been asked yet')}
          text={t('regions.noneText', 'Every region then says which functions it has.')}
          actions={sync}
        />
      }
    >
      {(regions) => (
        <>
          <div className="flex shrink-0 flex-wrap items-stretch gap-3 px-4 py-4 md:px-6">
            {regions.map((region) => (
              <RegionCard
                key={region.code}
                region={region}
                counts={status.find((one) => one.region === region.code)}
                onOpen={onSchema}
              />
            ))}
            <span className="self-center">{sync}</span>
          </div>
          <Matrix regions={regions} />
        </>
      )}
    </QueryView>
  )
}

/**
 * What the status query says of one region. It is undefined on a card when no status row has that
 * region's code.
 */
type Counts = { deployed: number; drifted: number; missing: number }
type CardProps = { region: Region; counts: Counts | undefined; onOpen: () => void }

/** One region with what differs there. It leads to its schema. */
function RegionCard({ region, counts, onOpen }: CardProps) {
  // No namespace is bound here, because the keys below name theirs with the rollout prefix. The
  // same function goes to formatSyncAge, whose keys are written in full too.
  const { t } = useTranslation()
  const now = useNow().getTime()
  const { deployed = 0, drifted = 0, missing = 0 } = counts ?? {}
  // A null count is taken as zero, so it adds nothing to the sum below.
  const pending = region.pending_count ?? 0
  // The green border needs zero drifted, missing and pending, and no problem from either the sync
  // or the scan. One drifted function is enough for amber. The number deployed plays no part.
  const isEven = drifted + missing + pending === 0 && !region.sync_problem && !region.scan_problem
  // A count of zero makes its look 0, which is falsy, so the number falls back to the muted colour
  // below: missing 0 is grey, missing 2 is red. Deployed has a fixed look and stays green at zero.
  const figures = [
    { label: t('rollout:regions.deployedCount', 'Deployed'), value: deployed, look: 'text-green-text' },
    { label: t('rollout:regions.driftedCount', 'Drifted'), value: drifted, look: drifted && 'text-amber-text' },
    { label: t('rollout:regions.missingCount', 'Missing'), value: missing, look: missing && 'text-red-text' },
    { label: t('rollout:regions.pendingCount', 'Pending'), value: pending, look: pending && 'text-blue-text' },
  ]
  // A sync problem takes the place of the age in the last line. A scan problem just colours the
  // border here; its text stands in the schema tab.
  return (
    <button
      type="button"
      onClick={onOpen}
      className={classes(
        'w-72 rounded-lg border p-3 text-start text-sm hover:bg-hover',
        isEven ? 'border-green' : 'border-amber bg-amber-soft',
      )}
    >
      <span className="flex items-baseline gap-2">
        <span className="font-semibold uppercase">{region.code}</span>
        <span className="min-w-0 truncate">{region.display_name}</span>
      </span>
      <span className="block truncate text-xs text-muted-foreground">{region.project_ref}</span>
      <span className="mt-2 flex gap-4">
        {figures.map(({ label, value, look }) => (
          <span key={label}>
            <span className={classes('tnum block font-semibold', look || 'text-muted-foreground')}>{value}</span>
            <span className="block text-2xs text-muted-foreground">{label}</span>
          </span>
        ))}
      </span>
      <span className="mt-2 block text-xs text-muted-foreground">
        {region.sync_problem ?? formatSyncAge(region.synced_at, now, t)}
      </span>
    </button>
  )
}

/**
 * The cell is undefined when a function has no row for that region, which is drawn as not synced.
 */
function RegionMatrixCell({ cell }: { cell: Cell | undefined }) {
  const { t } = useTranslation()
  // The icon is renamed with a capital because JSX reads a lowercase tag as an HTML element. It is
  // hidden from screen readers, which get the label instead.
  const { label, icon: Icon, look } = stateOfCell(cell)
  return (
    <span className="inline-flex">
      <Icon size={16} className={look} aria-hidden />
      <span className="sr-only">{t(label.key, label.english)}</span>
    </span>
  )
}

/**
 * Has a query and a QueryView of its own, so a matrix that is loading or has failed leaves the
 * cards above in place.
 */
function Matrix({ regions }: { regions: Region[] }) {
  const { t } = useTranslation('rollout')
  return (
    <QueryView query={useQuery(regionMatrixQuery)} errorTitle={t('regions.failed', 'Regions could not be loaded')}>
      {(functions) => (
        <DataTable
          label={t('regions.matrix', 'Functions by region')}
          rows={functions}
          nameOf={({ id }) => id}
          isCompact
          columns={[
            {
              id: 'function',
              label: t('functions.name', 'Function'),
              width: 260,
              grow: 2,
              sortBy: ({ id }) => id,
              cell: ({ id }) => <RecordLink name={id} href={`${functionList.href}/${id}`} hasMark={false} />,
            },
            ...regions.map(({ code }) => ({
              id: code,
              label: code.toUpperCase(),
              width: 90,
              stays: true,
              // Sorts by the English label, not the translated one, so the order is the same in
              // every language and equal states stand together. A region without a cell sorts
              // under "not synced".
              sortBy: ({ cells }: { cells: Record<string, Cell> }) => stateOfCell(cells[code]).label.english,
              cell: ({ cells }: { cells: Record<string, Cell> }) => <RegionMatrixCell cell={cells[code]} />,
            })),
          ]}
          listRow={({ id, cells }) => ({
            href: `${functionList.href}/${id}`,
            title: id,
            detail: (
              <span className="flex gap-3">
                {regions.map(({ code }) => (
                  <span key={code} className="flex items-center gap-1">
                    {code.toUpperCase()} <RegionMatrixCell cell={cells[code]} />
                  </span>
                ))}
              </span>
            ),
          })}
        />
      )}
    </QueryView>
  )
}
