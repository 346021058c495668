/*
 * Shows the functions as a table that can be searched and filtered, with open risks and overall
 * figures above it. Pills, list bar and table work on the one control handed in, and its state
 * feeds the page query, so that a change in one of them asks for other rows. The row menu checks
 * or restores a function at once, while retiring goes through a dialog.
 */
import { useQuery } from '@tanstack/react-query'
import { Activity, Archive, ArchiveRestore, SquareFunction, TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable } from '~/shared/records/RecordTable'
import { StatePills } from '~/shared/records/states'
import type { ListControl } from '~/shared/records/useRecordList'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { FunctionBadge, functionColumns } from './functionColumns'
import { allFunctions, functionList, functionStates, type FunctionState } from './functions'
import { functionFiguresQuery, functionsPageQuery, type FunctionRisk } from './functionsData'
import { RetireDialog } from './RetireDialog'
import { useRestoreEdgeFunction, useRunHealthCheck } from './useFunctionActions'

/**
 * The screen owns the control, which also holds the open tab, and the risks, which it counts on
 * their tab. onRisks leads over to that tab.
 */
type Props = { control: ListControl; risks: FunctionRisk[]; onRisks: () => void }

/** All functions, with what is wrong above them. */
export function FunctionsTab({ control, risks, onRisks }: Props) {
  const { t, i18n } = useTranslation('rollout')
  // Holds the slug whose dialog is open, and undefined closes it. The dialog is unmounted in
  // between, so a ticked override is not carried over to the next function.
  const [retired, setRetired] = useState<string>()
  const { data: figures } = useQuery(functionFiguresQuery)
  const check = useRunHealthCheck()
  const restore = useRestoreEdgeFunction()
  // Figures that are still loading stay undefined instead of turning into a text. In English 1234
  // becomes "1,234".
  const write = (number: number | undefined) => number?.toLocaleString(i18n.language)
  // A filter holds a list, of which the pills use the first value. One that functionStates does
  // not know is shown as "all", and choosing "all" empties the filter instead of storing that
  // word.
  const state = control.state.filters.state?.[0]
  // The banner counts all risks given but spells out the first: three of them read "3 open risks",
  // followed by the slug and message of the first. The list bar leaves out state and tab because
  // the pills and the page's tabs already set these.
  return (
    <>
      {risks.length > 0 && (
        <div className="mx-4 mt-4 flex shrink-0 flex-wrap items-center gap-x-3 gap-y-1 rounded-lg bg-amber-soft px-4 py-2.5 text-sm text-amber-text md:mx-6">
          <TriangleAlert size={16} aria-hidden />
          <span className="min-w-0 flex-1">
            {t('functions.openRisks', {
              count: risks.length,
              defaultValue_one: '{{count}} open risk',
              defaultValue_other: '{{count}} open risks',
            })}
            {risks[0] && `: ${risks[0].function_slug} · ${risks[0].message}`}
          </span>
          <Button size="sm" onClick={onRisks}>
            {t('functions.readRisks', 'Read risks')}
          </Button>
        </div>
      )}
      <div className="pt-4">
        <FigureStrip
          figures={[
            { label: t('nav:functions', 'Functions'), value: write(figures?.total) },
            { label: t('states.failed', 'Fails'), value: write(figures?.failing) },
            { label: t('functions.differs', 'Differs from source'), value: write(figures?.drifted) },
            { label: t('states.older', 'Rolled back'), value: write(figures?.back) },
          ]}
        />
      </div>
      <StatePills
        states={functionStates}
        all={allFunctions}
        value={state && state in functionStates ? (state as FunctionState) : 'all'}
        onChange={(next) => control.setFilter('state', next === 'all' ? [] : [next])}
        counts={figures && { all: figures.total, retired: figures.gone }}
      />
      <ListBar
        control={control}
        searchLabel={t('functions.search', 'Search functions')}
        columns={functionColumns}
        without={['state', 'tab']}
      />
      <RecordTable
        control={control}
        query={useQuery(functionsPageQuery(control.state))}
        columns={functionColumns}
        label={t('nav:functions', 'Functions')}
        nameOf={({ function_slug }) => function_slug}
        listRow={(row) => ({
          href: `${functionList.href}/${row.function_slug}`,
          title: row.function_slug,
          // It is told to those who write code.
          detail: row.description && <span lang="en">{row.description}</span>,
          badge: <FunctionBadge row={row} />,
        })}
        menuOf={({ function_slug: slug, status, is_protected }) =>
          status === 'deprecated'
            ? [{ label: t('functions.restore', 'Restore'), icon: ArchiveRestore, onSelect: () => restore.mutate(slug) }]
            : [
                { label: t('functions.check', 'Check'), icon: Activity, onSelect: () => check.mutate(slug) },
                !is_protected && {
                  label: t('functions.retireIt', 'Retire…'),
                  icon: Archive,
                  danger: true,
                  // Opens the dialog and changes nothing on the server yet. A protected function
                  // has no such entry, and a deprecated one is offered its restoring alone.
                  onSelect: () => setRetired(slug),
                },
              ]
        }
        empty={
          <EmptyState
            icon={SquareFunction}
            title={t('functions.empty', 'No functions yet')}
            text={t('functions.emptyText', 'The server lists them when it next starts.')}
          />
        }
        noMatch={t('functions.noMatch', 'No functions match')}
        failed={t('functions.failed', 'Functions could not be loaded')}
      />
      {retired && <RetireDialog slug={retired} onClose={() => setRetired(undefined)} />}
    </>
  )
}
